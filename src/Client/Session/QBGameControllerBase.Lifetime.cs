using Pavuro.Cubes;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    LoadStats loadStats = new();
    LevelLoader levelLoader = null!;
    AudioManager? audioManager;
    BrowserComm? browserComm;

    /// <summary>None without a game.</summary>
    internal static GameArea[] PresentAreas => Root.OrNone()?.Areas ?? [];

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
        SessionState.Set<QBGameControllerBase>(this);
        LogBuild();
        PlayerPrefsManager.EarlyInitialize();
        StatsWrapper.Initialize(PlayerPrefsManager.IsFirstTimeSession, RegionConfig.StatsConfig);
        DebugLog.OrNone()?.Initialize(RegionConfig.DebuggerLoggerConfig, RegionConfig.ErrorReportConfig);
        loadStats = new();
        levelLoader = Object.GetOrAdd<LevelLoader>();
        audioManager = Object.GetOrAdd<AudioManager>();
        browserComm = Object.GetBelow<BrowserComm>();
        UpdateController.AddUpdateObject(this);
        // Made before a frame waits for it.
        _ = MeshDataPool.Mesher;
        foreach (var area in PresentAreas)
            area.Start(this);
        Loop.QuitNotice += OnApplicationQuit;
    }

    protected override void OnDestroy()
    {
        Loop.QuitNotice -= OnApplicationQuit;
        SessionState.End();
    }

    static void LogBuild() => Log.Info($"""
        Build info
        Version Number: {PavuroSettings.VersionString}
        Release Name: {PavuroSettings.ReleaseName}
        Branch: {PavuroSettings.BranchName}
        Build time: {PavuroSettings.BuildTime}
        """);
}
