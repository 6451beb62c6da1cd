namespace Pavuro.Client.Session;

/// <summary>The local player.</summary>
[OnlyInSessions("QBGameControllerBase.LocalPlayerOrNull")]
public abstract class QBLocalPlayer : QBPlayer
{
    /// <summary>Seconds during which the player can still be revived.</summary>
    public const float ReviveTimeout = 10;

    readonly int planetOwnershipTypeId;
    PlayerPlanetData? playerPlanetData;

    protected QBLocalPlayer(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
        : base(actorNr, profileId, regionCode, QBGameControllerBase.BuildTarget, userProfileData, isReady: false) =>
        this.planetOwnershipTypeId = planetOwnershipTypeId;

    /// <summary>The player's rights in this world. Only known in build mode.</summary>
    public PlanetOwnershipType PlanetOwnership => QBGameControllerBase.GameMode == QBGameMode.Edit
        ? (PlanetOwnershipType)planetOwnershipTypeId
        : throw new InvalidOperationException("There are currently no way to access QBLocalPlayer:PlanetOwnership in play mode. "
            + "Server side refactoring is required to fix this.");

    public SpawnRolesMetaData SpawnRolesMetaData { get; set; } = new();

    /// <summary>The id of this game's default avatar.</summary>
    public int DefaultSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];

    /// <summary>In ms of the server's clock.</summary>
    public int JoinTime { get; } = QBNetworkGame.ServerTimeInMilliSeconds;

    /// <summary>When the player can respawn, in seconds of <see cref="Time.Now"/>.</summary>
    public float RespawnTime { get; set; }

    /// <summary>The player's progress in this game. Null until it is known.</summary>
    public PlayerPlanetData? PlayerPlanetData
    {
        get => playerPlanetData;
        set
        {
            playerPlanetData = value;
            PlayerPlanetDataRemote = value is null ? null : new(value.HighScoreGamePoints, value.GamePassTier);
        }
    }
}

/// <summary>A local player with an account.</summary>
public class QBLocalPlayerRegistered(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);

/// <summary>A local player without an account.</summary>
public sealed class QBLocalPlayerTourist(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);

/// <summary>A local player who builds.</summary>
public sealed class QBLocalPlayerBuilder(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayerRegistered(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData)
{
    public int BuildModeSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.BuildModeSpawnRole];

    public EnterPlayStateDataStruct EnterPlayStateData { get; set; } = new(QBTeam.None, -1, -1);

    /// <summary>The team and class for a playtest, and the class to return to.</summary>
    public readonly record struct EnterPlayStateDataStruct(QBTeam SelectedTeam, int SelectedSpawnRoleCreator, int PreviousSpawnRoleId);
}
