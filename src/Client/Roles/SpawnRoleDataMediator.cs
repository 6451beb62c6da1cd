namespace Pavuro.Client.Roles;

/// <summary>
/// The state of the local player, independent of the active class. Screens watch these values and don't have to handle a change of the
/// avatar.
/// </summary>
[OnlyInSessions("QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator")]
public sealed class SpawnRoleDataMediator
{
    SpawnRoleDataReceiver? spawnRoleDataReceiver;

    public SpawnRoleDataMediator() => SpawnRoleModeTypeWrapper = new(SpawnRoleMode);

    /// <summary>Raised once for each death except suicides, with the player's actor number, the killer's, and the cause.</summary>
    public event Action<int, int, PlayerKilledByType>? OnKilled;

    public event Action? OnSuicide;

    /// <summary>Raised after each jump, except in vehicles.</summary>
    public event Action? OnJump;

    /// <summary>Id of the avatar.</summary>
    public SpawnRoleVariable<int> WoId { get; } = new(-1);

    /// <summary>
    /// Changes to dead again if the player declines to be revived. Use <see cref="OnKilled"/> and <see cref="OnSuicide"/> to count deaths.
    /// </summary>
    public SpawnRoleVariable<SpawnRoleModeType> SpawnRoleMode { get; } = new(SpawnRoleModeType.None);

    public SpawnRoleModeTypeWrapper SpawnRoleModeTypeWrapper { get; }

    public SpawnRoleVariable<bool> IsSeated { get; } = new(false);

    public SpawnRoleVariable<float> Health { get; } = new(0);

    public SpawnRoleVariable<int> MaxHealth { get; } = new(100);

    public SpawnRoleVariable<float> Shield { get; } = new(0);

    public SpawnRoleVariable<bool> IsInGunMode { get; } = new(false);

    public SpawnRoleVariable<bool> PickupItemIsInHand { get; } = new(false);

    public SpawnRoleVariable<bool> IsInVehicle { get; } = new(false);

    public SpawnRoleVariable<Vector3> Position { get; } = new(Vector3.Zero);

    public SpawnRoleVariable<Quaternion> Rotation { get; } = new(Quaternion.Identity);

    public SpawnRoleVariable<Vector3> DefaultScale { get; } = new(Vector3.One);

    public SpawnRoleVariable<Vector3> Scale { get; } = new(Vector3.One);

    public SpawnRoleVariable<float> Size { get; } = new(1);

    /// <summary>Its content changes without a notification. Each class starts with a new instance.</summary>
    public SpawnRoleVariable<ReviveState> ReviveState { get; } = new(new());

    public SpawnRoleVariable<LastRespawnType> LastAvatarRespawnType { get; } = new(LastRespawnType.None);

    /// <summary>The tier required for the class.</summary>
    public SpawnRoleVariable<GamePassTier> TierRequirement { get; } = new(GamePassTier.Tier0);

    /// <summary>Number of class changes so far.</summary>
    internal int Activations { get; private set; }

    /// <summary>Switches the player from one avatar to another. Players who already have it continue where they are.</summary>
    public void ActivateSpawnRole(ISpawnRoleLocal? current, ISpawnRoleLocal? previous, Vector3 position, Quaternion rotation)
    {
        // The player has chosen the class twice before the response.
        if (current is not null && current == previous && current.Id == WoId.Value)
        {
            current.UnSuspend();
            return;
        }
        if (spawnRoleDataReceiver is { } receiver)
            previous?.DeActivate(previous.Id, receiver);
        Activations++;
        spawnRoleDataReceiver = new(this);
        if (current is null)
            throw new InvalidOperationException("The avatar of the new class doesn't exist yet");
        current.Activate(previous?.Id ?? -1, spawnRoleDataReceiver, position, rotation);
    }

    internal void NotifyKilled(int actorNr, int killerActorNr, PlayerKilledByType cause) => OnKilled?.Invoke(actorNr, killerActorNr, cause);

    internal void NotifySuicide() => OnSuicide?.Invoke();

    internal void NotifyJump() => OnJump?.Invoke();
}

/// <summary>Where the player respawned last.</summary>
public enum LastRespawnType
{
    None,
    Revive,
    Spawnpoint,
    Checkpoint,
}
