using Pavuro.Cubes;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    LoadStats loadStats = new();
    LevelLoader levelLoader = null!;
    AudioManager? audioManager;
    BrowserComm? browserComm;

    /// <summary>Empty without a game.</summary>
    internal static GameModule[] PresentAreas => Root.OrNull()?.Areas ?? [];

    /// <summary>Finds a module. Modules keep their data as long as the game exists, even if a session ends.</summary>
    public static T Area<T>() where T : GameModule
    {
        var areas = PresentAreas;
        // The order is the same in every session, so the index can be reused.
        if (Place<T>.Found < areas.Length && areas[Place<T>.Found] is T known)
            return known;
        int place = Array.FindIndex(areas, static area => area is T);
        if (place < 0)
            throw new InvalidOperationException($"{typeof(T).Name} isn't registered");
        Place<T>.Found = place;
        return (T)areas[place];
    }

    static class Place<T>
    {
        [OutlivesSessions("Says only where to look first.")]
        internal static int Found;
    }

    // Set by the scene.

    public GameModule[] Areas { get; set; } = [];

    public RegionConfigManager RegionConfigManager { get; set; } = new();

    public EmbeddedPlayerConfig EmbeddedPlayer { get; set; } = new();

    public DebugLogHandler? DebugLog { get; set; }

    protected override void OnCreate()
    {
        SessionState.Set<QBGameControllerBase>(this);
        LoggerManager.Instance.ApplySettingsFromIniFile();
        LogBuild();
        PlayerPrefsManager.EarlyInitialize();
        StatsWrapper.Initialize(PlayerPrefsManager.IsFirstTimeSession, RegionConfig.StatsConfig);
        DebugLog.OrNull()?.Initialize(RegionConfig.DebuggerLoggerConfig, RegionConfig.ErrorReportConfig);
        loadStats = new();
        levelLoader = Object.GetOrAdd<LevelLoader>();
        audioManager = Object.GetOrAdd<AudioManager>();
        browserComm = Object.GetBelow<BrowserComm>();
        UpdateController.AddUpdateObject(this);
        // Created now, so that no frame has to wait for it later.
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
