namespace Pavuro.Client.SpawnRoles;

/// <summary>
/// How the player at this machine is at the moment, whichever role he is in. Screens watch these values and needn't care when the
/// avatar changes.
/// </summary>
[OnlyInSessions("QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator")]
public sealed class SpawnRoleDataMediator
{
    SpawnRoleDataReceiver? spawnRoleDataReceiver;

    public SpawnRoleDataMediator() => SpawnRoleModeTypeWrapper = new(SpawnRoleMode);

    /// <summary>Each death, unless he took his own life: the player's number, the killer's, and the cause.</summary>
    public event Action<int, int, PlayerKilledByType>? OnKilled;

    public event Action? OnSuicide;

    /// <summary>After each jump on his feet.</summary>
    public event Action? OnJump;

    /// <summary>The avatar.</summary>
    public SpawnRoleVariable<int> WoId { get; } = new(-1);

    /// <summary>
    /// Becomes dead once more when he refuses to be revived: <see cref="OnKilled"/> and <see cref="OnSuicide"/> tell of each death once.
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

    /// <summary>Changes in itself without being told of; each role begins with a new one.</summary>
    public SpawnRoleVariable<ReviveState> ReviveState { get; } = new(new());

    public SpawnRoleVariable<LastRespawnType> LastAvatarRespawnType { get; } = new(LastRespawnType.None);

    /// <summary>What it takes to be this role.</summary>
    public SpawnRoleVariable<GamePassTier> TierRequirement { get; } = new(GamePassTier.Tier0);

    /// <summary>How often the role has changed.</summary>
    internal int Activations { get; private set; }

    /// <summary>Hands the player over from one avatar to another, or to the same one anew.</summary>
    public void ActivateSpawnRole(ISpawnRoleLocal? current, ISpawnRoleLocal? previous, Vector3 position, Quaternion rotation)
    {
        if (spawnRoleDataReceiver is { } receiver)
            previous?.DeActivate(previous.Id, receiver);
        Activations++;
        spawnRoleDataReceiver = new(this);
        if (current is null)
            throw new InvalidOperationException("The role's avatar isn't there yet.");
        current.Activate(previous?.Id ?? -1, spawnRoleDataReceiver, position, rotation);
    }

    internal void NotifyKilled(int actorNr, int killerActorNr, PlayerKilledByType cause) => OnKilled?.Invoke(actorNr, killerActorNr, cause);

    internal void NotifySuicide() => OnSuicide?.Invoke();

    internal void NotifyJump() => OnJump?.Invoke();
}

/// <summary>Where the player came to life last.</summary>
public enum LastRespawnType
{
    None,
    Revive,
    Spawnpoint,
    Checkpoint,
}
