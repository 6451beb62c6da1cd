namespace Pavuro.Client.Roles;

/// <summary>A world object that defines a class.</summary>
public interface ISpawnRoleCreator
{
    /// <summary>The tier required for the class.</summary>
    GamePassTier Tier { get; }

    /// <summary>Whether the local player has this class. The avatar on its plate is then hidden.</summary>
    bool IsTaken { set; }

    /// <summary>Called when the class has a new body. The previous bodies are already removed.</summary>
    void UpdateAvatarBody(SpawnRoleBodySwitchData bodies);
}
