namespace Pavuro.Client.SpawnRoles;

/// <summary>A world object that describes a role.</summary>
public interface ISpawnRoleCreator
{
    /// <summary>What it takes to be that role.</summary>
    GamePassTier Tier { get; }

    /// <summary>The role has another body. The ones before are gone already.</summary>
    void UpdateAvatarBody(SpawnRoleBodySwitchData bodies);
}
