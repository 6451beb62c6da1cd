namespace Pavuro.Client.Roles;

/// <summary>A world object that defines a role.</summary>
public interface ISpawnRoleCreator
{
    /// <summary>The tier required for the role.</summary>
    GamePassTier Tier { get; }

    /// <summary>Whether the local player has this role. The avatar on its plate is then hidden.</summary>
    bool IsTaken { set; }

    /// <summary>Called when the role has a new body. The previous bodies are already removed.</summary>
    void UpdateAvatarBody(SpawnRoleBodySwitchData bodies);
}
