namespace Pavuro.Client.Session;

/// <summary>The player at this machine.</summary>
[OnlyInSessions("QBGameControllerBase.LocalPlayerOrNone")]
public abstract class QBLocalPlayer : QBPlayer
{
    /// <summary>Seconds in which the player can still be revived.</summary>
    public const float ReviveTimeout = 10;

    readonly int planetOwnershipTypeId;
    PlayerPlanetData? playerPlanetData;

    protected QBLocalPlayer(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId, UserProfileData userProfileData)
        : base(actorNr, profileId, regionCode, QBGameControllerBase.BuildTarget, userProfileData, isReady: false) =>
        this.planetOwnershipTypeId = planetOwnershipTypeId;

    /// <summary>What the player may do to the world. Only known where worlds are built.</summary>
    public PlanetOwnershipType PlanetOwnership => QBGameControllerBase.GameMode == QBGameMode.Edit
        ? (PlanetOwnershipType)planetOwnershipTypeId
        : throw new InvalidOperationException("There are currently no way to access QBLocalPlayer:PlanetOwnership in play mode. "
            + "Server side refactoring is required to fix this.");

    public SpawnRolesMetaData SpawnRolesMetaData { get; set; } = new();

    /// <summary>The avatar that everybody has in this game.</summary>
    public int DefaultSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];

    /// <summary>In ms of the server's clock.</summary>
    public int JoinTime { get; } = QBNetworkGame.ServerTimeInMilliSeconds;

    /// <summary>From when on the player may start again, in seconds of <see cref="Time.Now"/>.</summary>
    public float RespawnTime { get; set; }

    /// <summary>How far the player has come in this game. Null before it is known.</summary>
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

/// <summary>A player with an account, at this machine.</summary>
public class QBLocalPlayerRegistered(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);

/// <summary>A guest at this machine.</summary>
public sealed class QBLocalPlayerTourist(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayer(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData);

/// <summary>A player at this machine who builds.</summary>
public sealed class QBLocalPlayerBuilder(int actorNr, int profileId, string regionCode, int planetOwnershipTypeId,
    UserProfileData userProfileData)
    : QBLocalPlayerRegistered(actorNr, profileId, regionCode, planetOwnershipTypeId, userProfileData)
{
    /// <summary>The avatar that he builds as.</summary>
    public int BuildModeSpawnRoleId => SpawnRolesMetaData.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.BuildModeSpawnRole];

    public EnterPlayStateDataStruct EnterPlayStateData { get; set; } = new(QBTeam.None, -1, -1);

    /// <summary>How he tries his world out, and what he was before.</summary>
    public readonly record struct EnterPlayStateDataStruct(QBTeam SelectedTeam, int SelectedSpawnRoleCreator, int PreviousSpawnRoleId);
}
