using Pavuro.Cubes;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>Whatever lives longer than a controller and belongs to no area.</summary>
    static readonly Action[] teardown =
    [
        MeshDataPool.Destroy,
        StreamedSharedMaterialHandler.Reset,
        LoggerManager.Destroy,
        CullingApiWrapper.Destroy,
        () => instance!.DebugLog.OrNone()?.Shut(),
        TM.Destroy,
        AsyncWWWManager.Reset,
        UpdateController.Clear,
        StreamingAsset.ClearCache,
        DataUploadManager.Reset,
    ];

    LoadStats loadStats = new();
    LevelLoader levelLoader = null!;
    AudioManager? audioManager;
    BrowserComm? browserComm;

    /// <summary>Also those of the last session, until the next controller comes.</summary>
    internal static GameArea[] PresentAreas { get; private set; } = [];

    /// <summary>What an area keeps as long as there is a game, whatever becomes of the session.</summary>
    public static T Area<T>() where T : GameArea
    {
        foreach (var area in PresentAreas)
            if (area is T wanted)
                return wanted;
        throw new InvalidOperationException($"{typeof(T).Name} isn't among the areas.");
    }

    // The scene fills in what follows.

    public GameArea[] Areas { get; set; } = [];

    public RegionConfigManager RegionConfigManager { get; set; } = new();

    public EmbeddedPlayerConfig EmbeddedPlayer { get; set; } = new();

    public DebugLogHandler? DebugLog { get; set; }

    protected override void OnCreate()
    {
        instance = this;
        PresentAreas = Areas;
        quitHasBeenCalled = Quitting = false;
        LogBuild();
        PlayerPrefsManager.EarlyInitialize();
        StatsWrapper.Initialize(PlayerPrefsManager.IsFirstTimeSession, RegionConfig.StatsConfig);
        DebugLog.OrNone()?.Initialize(RegionConfig.DebuggerLoggerConfig, RegionConfig.ErrorReportConfig);
        loadStats = new();
        levelLoader = Object.GetOrAdd<LevelLoader>();
        audioManager = Object.GetOrAdd<AudioManager>();
        browserComm = Object.GetBelow<BrowserComm>();
        StreamingAssetManager.Current = Object.GetBelow<StreamingAssetManager>();
        UpdateController.AddUpdateObject(this);
        MeshDataPool.Create();
        foreach (var area in PresentAreas)
            area.Start(this);
        Loop.QuitNotice += OnApplicationQuit;
    }

    protected override void OnDestroy()
    {
        Loop.QuitNotice -= OnApplicationQuit;
        foreach (var step in (IEnumerable<Action>)[() => Game?.Dispose(), .. PresentAreas.Select<GameArea, Action>(area => area.Reset), .. teardown])
        {
            try
            {
                step();
            }
            catch (Exception exception)
            {
                Log.Error($"QBGameControllerBase.OnDestroy exception: {exception.Message}");
            }
        }
        OnPostGameInit = null;
        GameSessionData = null;
        Game = null!;
        IsInitialized = DebugLogHandler.DidConnectToGameServer = false;
        SessionState.JoinState = QBJoinState.None;
        instance = null;
    }

    /// <summary>After the scenes were loaded afresh nobody may listen on who belonged to the session before.</summary>
    public static void PostDestroyCleanup()
    {
        if (OnReceivedNotification is not null)
            Log.Warning("OnReceivedNotification still have subscribers");
        if (OnReceivedGameMsg is not null)
            Log.Warning("OnReceivedGameMsg still have subscribers");
        OnReceivedNotification = null;
        OnReceivedGameMsg = null;
    }

    static void LogBuild() => Log.Info($"""
        Build info
        Version Number: {PavuroSettings.VersionString}
        Release Name: {PavuroSettings.ReleaseName}
        Branch: {PavuroSettings.BranchName}
        Build time: {PavuroSettings.BuildTime}
        """);
}
