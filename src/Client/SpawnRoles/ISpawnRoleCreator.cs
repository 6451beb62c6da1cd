namespace Pavuro.Client.SpawnRoles;

/// <summary>A world object that describes a role.</summary>
public interface ISpawnRoleCreator
{
    /// <summary>What it takes to be that role.</summary>
    GamePassTier Tier { get; }

    /// <summary>The player at this machine is that role, and needn't see himself twice.</summary>
    bool IsTaken { set; }

    /// <summary>The role has another body. The ones before are gone already.</summary>
    void UpdateAvatarBody(SpawnRoleBodySwitchData bodies);
}
