/*
 * Ties two teleporters into a pair in which each is the other's target. Initialize looks up both
 * children by name, links them, hands the group's preview state on to them and passes them to the
 * TeleportGroup component, which keeps a line drawn between their positions. The array filled
 * there is what SetWorldObjectToPurchased later loops over.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Two teleporters that lead to each other.</summary>
[Kind(BlueprintType.Teleporter)]
public sealed class QBTeleportGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    QBTeleporter[] teleporters = [];

    public override void Initialize()
    {
        base.Initialize();
        if (!BlueprintData.ContainsKey(nameof(Model.BlueprintData.ChildrenMap)))
        {
            Log.Warning("TeleportGroup does not have any children. Removing it");
            QBGameControllerBase.WOCM.UnregisterWorldObject(Id);
            return;
        }
        // OfType drops nulls and objects of other types, so the pattern below matches only if both
        // names lead to teleporters. A single one stays in the array but gets no target.
        teleporters = [.. ((string[])["teleporter1", "teleporter2"]).Select(GetChild).OfType<QBTeleporter>()];
        if (teleporters is not [var first, var second])
        {
            Log.Info("Missing teleporter");
            return;
        }
        (first.Target, second.Target) = (second, first);
        foreach (var teleporter in teleporters)
        {
            teleporter.InteractionFlags |= InteractionFlags.DirectlySelectable;
            if (!HasInteractionFlag(InteractionFlags.IsPreview))
                continue;
            teleporter.PreviewOwnerProfileId = PreviewOwnerProfileId;
            teleporter.InteractionFlags |= InteractionFlags.IsPreview;
            teleporter.AddPreviewBox();
        }
        SceneObject.Get<TeleportGroup>()?.Initialize(first, second);
    }

    /// <summary>Aligns both teleporters with the grid.</summary>
    protected override Vector3 GridSize => new(1, 2, 1);

    /// <summary>The teleporters have their own boxes.</summary>
    public override void AddPreviewBox()
    {
    }

    /// <summary>
    /// Passes the purchase on to the teleporters. Their array is empty until Initialize has filled
    /// it, so an earlier call reaches only the group.
    /// </summary>
    public override void SetWorldObjectToPurchased()
    {
        base.SetWorldObjectToPurchased();
        foreach (var teleporter in teleporters)
            teleporter.SetWorldObjectToPurchased();
    }
}

/// <summary>Shows builders which two teleporters are connected.</summary>
public sealed class TeleportGroup : Component
{
    public required LineRenderer LineRenderer { get; set; }

    public void Initialize(QBTeleporter first, QBTeleporter second)
    {
        first.PositionChanged += (_, _) => Draw();
        second.PositionChanged += (_, _) => Draw();
        Draw();

        void Draw() => LineRenderer.OrNull()?.Points = [first.WorldPosition, second.WorldPosition];
    }
}
