/*
 * Each update sorts the visible avatars into shown, at most five that are animated, and others,
 * which get their static copies. SkinnedMeshOptimizer adds an avatar when it starts, and removes
 * it when it is destroyed or excluded. The manager receives updates only while at least one avatar
 * is registered.
 */
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>
/// Animates only a few visible avatars, those nearest to the player. The others are shown with static copies of their parts.
/// </summary>
public sealed partial class SkinnedMeshOptimizeManager : IUpdatecontrollerSubscriberUpdate
{
    const int AllowedSkinnedMeshAmount = 5;

    readonly List<SkinnedMeshOptimizationData> optimizationDataList = [], shown = [], others = [];

    public void AddOptimizationData(SkinnedMeshOptimizationData optimizationData)
    {
        if (optimizationDataList.Count == 0)
            UpdateController.AddUpdateObject(this);
        optimizationDataList.Add(optimizationData);
    }

    public void RemoveoptimizationData(SkinnedMeshOptimizationData optimizationData)
    {
        // Lists are compared by reference, so pass the same value as when adding. A value that
        // isn't registered, such as the default one if DisableOptimizer runs before Start, changes
        // nothing.
        if (optimizationDataList.Remove(optimizationData) && optimizationDataList.Count == 0)
            UpdateController.RemoveUpdateObject(this);
    }

    public void UpdateControllerUpdate()
    {
        shown.Clear();
        others.Clear();
        // Without a local player, distances count from the origin.
        var player = QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.Position.Value ?? Vector3.Zero;
        foreach (var data in optimizationDataList)
        {
            // Avatars that aren't visible stay as they are.
            if (!data.IsVisible)
                continue;
            int farther = shown.Count < AllowedSkinnedMeshAmount
                ? -1
                : shown.FindIndex(other => other.SquaredDistanceTo(player) > data.SquaredDistanceTo(player));
            if (farther >= 0)
            {
                others.Add(shown[farther]);
                shown.RemoveAt(farther);
            }
            (shown.Count < AllowedSkinnedMeshAmount ? shown : others).Add(data);
        }
        // Only after the whole pass, because a later avatar can still push an earlier one from
        // shown to others.
        foreach (var data in shown)
            data.Show(moving: true);
        foreach (var data in others)
            data.Show(moving: false);
    }
}

public static class SkinnedMeshOptimizeAccess
{
    extension(QBGameControllerBase)
    {
        public static SkinnedMeshOptimizeManager SkinnedMeshOptimizeManager => SessionState.Get<SkinnedMeshOptimizeManager>();
    }
}
