/*
 * Registers the hit effects at start and passes two kinds of message on to the world object whose
 * id each carries.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Handles items that players pick up and hold.</summary>
public sealed class ItemsModule : GameModule
{
    /// <summary>
    /// Makes a HitPackage for each entry of ItemKinds.Weapons, so weapons added there need no
    /// change here.
    /// </summary>
    public override void Start(QBGameControllerBase root) => HitPackage.Register();

    public override void Register(MessageDispatcher messages)
    {
        messages.On<PickupItemStateChanged>(OnPickupItemStateChanged);
        messages.On<LineOfFireUpdated>(line =>
        {
            // A missing object and one without a pickup owner end in the same warning.
            var wo = Game.WorldObjectClientManager.GetWorldObjectClient(line.Object);
            if (wo?.SceneObject.Get<QBPickupOwner>() is { } owner)
                owner.SetLineOfFire(line.Origin, line.Direction);
            else
                // The message can arrive late, when the object is already removed.
                Log.Warning("Pickup owner not found");
        });
    }

    static void OnPickupItemStateChanged(PickupItemStateChanged change)
    {
        // Null fails the first test too; the second tells a missing object, a warning, from a
        // wrong type, an error.
        var wo = Game.WorldObjectClientManager.GetWorldObjectClient(change.Object);
        if (wo is IPickupStateHandler pickup)
            pickup.HandleStateChange(change.State);
        else if (wo is null)
            Log.Warning($"OnPickupItemStateChangeEvent failed, since WorldObjectID does not exist. WOID: {change.Object}");
        else
            Log.Error("PickUpItemStateChangeEvent failed, since WOID is not derived from QBPickupItemBase");
    }
}
