/*
 * Gives the class being activated its way to write the local player's state: a set goes through a
 * receiver variable, which keeps the value and passes it to the mediator's variable, whose
 * subscribers are notified. ActivateSpawnRole raises the count of activations before it creates an
 * instance, so the newest one matches the count and a set on an older one throws. The
 * notifications of deaths and jumps go straight to the mediator's events, without that comparison.
 */
namespace Pavuro.Client.Roles;

/// <summary>
/// Receives the state of the active class. Each activation creates a new instance, which starts with the current values. Older instances
/// reject changes, so that a previous class can't affect the next one.
/// </summary>
public sealed class SpawnRoleDataReceiver(SpawnRoleDataMediator mediator)
{
    /// <summary>
    /// Read once, at construction. When the mediator's count goes from 3 to 4, the instance that
    /// kept 3 becomes inactive.
    /// </summary>
    readonly int activation = mediator.Activations;

    /// <summary>
    /// Late callbacks can ask this first, as setting a value throws once it is false.
    /// </summary>
    public bool IsActive => mediator.Activations == activation;

    /// <summary>
    /// ActivateSpawnRole and SpawnRoleSwitch.Take compare the mediator's value with an avatar's id
    /// to tell whether the player already is it.
    /// </summary>
    public SpawnRoleReceiverVariable<int> WoId { get; } = new(mediator.WoId, mediator);

    /// <summary>
    /// Subscribers of the mediator's SpawnRoleModeTypeWrapper hear of a set too, as it wraps the
    /// same variable.
    /// </summary>
    public SpawnRoleReceiverVariable<SpawnRoleModeType> SpawnRoleMode { get; } = new(mediator.SpawnRoleMode, mediator);

    public SpawnRoleReceiverVariable<bool> IsSeated { get; } = new(mediator.IsSeated, mediator);

    public SpawnRoleReceiverVariable<float> Health { get; } = new(mediator.Health, mediator);

    public SpawnRoleReceiverVariable<int> MaxHealth { get; } = new(mediator.MaxHealth, mediator);

    public SpawnRoleReceiverVariable<float> Shield { get; } = new(mediator.Shield, mediator);

    public SpawnRoleReceiverVariable<bool> IsInGunMode { get; } = new(mediator.IsInGunMode, mediator);

    public SpawnRoleReceiverVariable<bool> PickupItemIsInHand { get; } = new(mediator.PickupItemIsInHand, mediator);

    public SpawnRoleReceiverVariable<bool> IsInVehicle { get; } = new(mediator.IsInVehicle, mediator);

    public SpawnRoleReceiverVariable<Vector3> Position { get; } = new(mediator.Position, mediator);

    public SpawnRoleReceiverVariable<Quaternion> Rotation { get; } = new(mediator.Rotation, mediator);

    public SpawnRoleReceiverVariable<Vector3> DefaultScale { get; } = new(mediator.DefaultScale, mediator);

    public SpawnRoleReceiverVariable<Vector3> Scale { get; } = new(mediator.Scale, mediator);

    public SpawnRoleReceiverVariable<float> Size { get; } = new(mediator.Size, mediator);

    public SpawnRoleReceiverVariable<ReviveState> ReviveState { get; } = new(mediator.ReviveState, mediator);

    public SpawnRoleReceiverVariable<LastRespawnType> LastRespawnType { get; } = new(mediator.LastAvatarRespawnType, mediator);

    public SpawnRoleReceiverVariable<GamePassTier> TierRequirement { get; } = new(mediator.TierRequirement, mediator);

    /// <param name="actorNr">Actor number of the local player, who was killed.</param>
    public void NotifyKilled(int actorNr, int killerActorNr, PlayerKilledByType cause) =>
        mediator.NotifyKilled(actorNr, killerActorNr, cause);

    public void NotifySuicide() => mediator.NotifySuicide();

    public void NotifyJump() => mediator.NotifyJump();
}
