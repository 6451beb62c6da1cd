using Pavuro.Client.Cosmetics;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Npcs;
using Pavuro.Client.Progression;
using Pavuro.Client.Social;
using Pavuro.Client.Themes;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>The join's return code for a token that has run out.</summary>
    const short renewTokens = -12;

    SessionLocatorPing? sessionLocatorPing;

    /// <summary>Levels that a player must have reached to sell and to publish.</summary>
    public int MarketPlaceLevel { get; private set; }

    /// <inheritdoc cref="MarketPlaceLevel"/>
    public int PublishLevel { get; private set; }

    public QBGameType GameType { get; private set; }

    public Region Region { get; private set; }

    public string AdConsentEndpointURL { get; private set; } = "";

    /// <summary>The service's front page.</summary>
    public string PavuroMainpageURL { get; private set; } = "";

    public OrvySettings? OrvySettings { get; private set; }

    public ElitePromotionSettings? EliteSettings { get; private set; }

    /// <summary>Others can play this world already.</summary>
    public bool IsPublished { get; set; }

    // What follows is null before the client has joined.

    public QBGameCoinManager GameCoinManager { get; private set; } = null!;

    public WorldNetwork World { get; private set; } = null!;

    public QBWorldObjectClientManagerNetwork WorldObjectClientManager => World?.WorldObjectClientManager!;

    public QBLocalObjectController PlayerController { get; private set; } = null!;

    public QBMaterialRepository MaterialRepository { get; private set; } = null!;

    public PlayerRepository PlayerRepository { get; private set; } = null!;

    public ShopRepository ShopRepository { get; private set; } = null!;

    public GameTierShopRepository GameTierShopRepository { get; private set; } = null!;

    public AvatarRepository AvatarShopRepository { get; private set; } = null!;

    public FriendList Friends { get; private set; } = null!;

    public QBGameModeChangeNotifier GameStateController { get; private set; } = null!;

    public WinningConditionManagerClient WinningConditionManager { get; private set; } = null!;

    void OnJoinAnswer(Answer<JoinAnswer> answer)
    {
        ConnState = QBConnState.Joined;
        if (answer.IsDone)
        {
            try
            {
                OnJoinResponse(answer.Values);
            }
            catch
            {
                // Half joined there is no way on.
                QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
                throw;
            }
            return;
        }
        if (answer.ReturnCode == renewTokens && QBGameControllerBase.TryReauth())
            return;
        Log.Info("Quiting from join because of of ping not ok and out of reauth");
        QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
    }

    /// <summary>The server lets the player in and tells the rules. Everything in the answer has to be there.</summary>
    void OnJoinResponse(JoinAnswer answer)
    {
        var session = QBGameControllerBase.GameSessionData!;

        PricesManager.Init(answer.Prices);
        GameCoinManager = new();
        MarketPlaceLevel = answer.MarketPlaceLevel;
        PublishLevel = answer.PublishLevel;
        if (!QBGameControllerBase.UsingDevSessionData)
            sessionLocatorPing = new();
        GameType = answer.GameType;
        if (GameType == QBGameType.Platformer)
        {
            Log.Warning("Deprecated platformer mode");
            GameType = QBGameType.Classic;
        }
        Region = answer.Region;
        InitializeManagers();

        var player = CreateLocalPlayer(session, answer.Actor, (int)answer.Ownership,
            answer.UserProfile);
        if (ThemeRepository.Instance.OrNone() is { } themes)
            themes.ThemesEnabled = answer.ThemesEnabled;
        player.Team = answer.Team;
        QBPlayerContainer.Add(player);
        QBPlayerContainer.SetLocalPlayer(player.ActorNr);

        QBClientSettings.ClientSettingFlags = answer.ClientSettings;
        QBClientSettings.PostGameInterstitialIntervalInSeconds = answer.PostGameAdInterval;
        QBClientSettings.ReviveFlags = answer.ReviveFlags;
        AdConsentEndpointURL = answer.AdConsentAddress;
        PavuroMainpageURL = answer.MainPageAddress;
        OrvySettings = new(answer.GuestPromotionInterval, answer.GuestPromotionAddress,
            answer.GuestPromotionRedirects);
        EliteSettings = new(answer.ElitePromotionEnabled, answer.ElitePromotionInterval);
        QBGameControllerBase.AdManager?.InitializeAdConfigSettings(
            new(embeddedSiteConfigData, answer.AdTimeoutCounts, answer.AdTimeout, answer.AdPause));
        IsPublished = answer.IsPublished;

        QBGameControllerBase.JoinState = QBJoinState.LoadGUI;
        LoadModeGui();
        Urls.Init(answer.ApiAddress, answer.StreamedFilesAddress);
        TM.LoadLanguage(session.language);
    }

    void InitializeManagers()
    {
        World = new();
        PlayerController = new(World.WorldObjectClientManager);
        MaterialRepository = new();
        PlayerRepository = new();
        ShopRepository = new();
        GameTierShopRepository = new();
        AvatarShopRepository = new();
        Friends = new();
        GameStateController = new();
        TeamManager.OnTeamAdded += GameStatCounterManager.OnTeamAdded;
        TeamManager.OnTeamRemoved += GameStatCounterManager.OnTeamRemoved;
        WinningConditionManager = new();
        WinningConditionManager.Initialize(GameStatCounterManager);
    }

    static QBLocalPlayer CreateLocalPlayer(GameSessionData session, int actorNr, int ownership, UserProfileData profile)
    {
        // All that is asked of a guest's number elsewhere is whether it is 0.
        int profileId = Math.Max(0, session.profileID);
        if (profileId == 0)
            return new QBLocalPlayerTourist(actorNr, profileId, session.language, ownership, profile);
        return session.gameMode switch
        {
            QBGameMode.Edit or QBGameMode.CharacterEditor => new QBLocalPlayerBuilder(actorNr, profileId, session.language, ownership, profile),
            QBGameMode.Play => new QBLocalPlayerRegistered(actorNr, profileId, session.language, ownership, profile),
            _ => throw new InvalidOperationException("Unknown game mode"),
        };
    }

    /// <summary>With its screens there the client is ready for the world.</summary>
    void LoadModeGui() =>
        QBGameControllerBase.LevelLoader.LoadScenes(QBGameControllerBase.GameMode, QBGameControllerBase.IsTouristSession, OperationRequestSender.Syncronize);
}
