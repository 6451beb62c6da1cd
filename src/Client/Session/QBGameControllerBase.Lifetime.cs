using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Themes;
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

    readonly SkinnedMeshOptimizeManager skinnedMeshOptimizeManager = new();
    readonly FlagDebriefingControl flagDebriefingControl = new();
    readonly GoldRewardManager goldRewardManager = new();
    readonly TimeReward timeReward = new();
    LoadStats loadStats = new();
    LevelLoader levelLoader = null!;
    AudioManager? audioManager;
    BrowserComm? browserComm;
    WaterPlaneManager? waterPlaneManager;

    /// <summary>Also those of the last session, until the next controller comes.</summary>
    internal static IReadOnlyList<GameArea> PresentAreas { get; private set; } = [];

    // The scene fills in what follows.

    public GameArea[] Areas { get; set; } = [];

    public RegionConfigManager RegionConfigManager { get; set; } = new();

    public EmbeddedPlayerConfig EmbeddedPlayer { get; set; } = new();

    public DebugLogHandler? DebugLog { get; set; }

    public MainCameraManager? MainCamera { get; set; }

    /// <summary>What builders hear of their work.</summary>
    public AudioBuild? BuildSounds { get; set; }

    public ThemeRepository? Themes { get; set; }

    public SkyboxManager? Skybox { get; set; }

    /// <summary>With a <see cref="UI.Styles"/>.</summary>
    public SceneObject? StylesTemplate { get; set; }

    /// <summary>With a <see cref="World.TemplatePool"/>.</summary>
    public SceneObject? TemplatePoolTemplate { get; set; }

    /// <summary>With a <see cref="Themes.WaterPlaneManager"/>.</summary>
    public SceneObject? WaterPlaneTemplate { get; set; }

    protected override void OnCreate()
    {
        instance = this;
        PresentAreas = Areas;
        quitHasBeenCalled = Quitting = false;
        LogBuild();
        PlayerPrefsManager.EarlyInitialize();
        StatsWrapper.Initialize(PlayerPrefsManager.IsFirstTimeSession, RegionConfig.StatsConfig);
        DebugLog.OrNone()?.Initialize(RegionConfig.DebuggerLoggerConfig, RegionConfig.ErrorReportConfig);
        StylesTemplate.OrNone()?.Copy(Object);
        loadStats = new();
        TemplatePoolTemplate.OrNone()?.Copy();
        levelLoader = Object.GetOrAdd<LevelLoader>();
        audioManager = Object.GetOrAdd<AudioManager>();
        browserComm = Object.GetBelow<BrowserComm>();
        StreamingAssetManager.Current = Object.GetBelow<StreamingAssetManager>();
        AudioEventHandler.Init(BuildSounds);
        Themes.OrNone()?.Initialize();
        UpdateController.AddUpdateObject(this);
        // A world that is still being built is no sight, and costs a slow machine seconds to draw.
        MainCamera.OrNone()?.CamMaskMode = MaskMode.SkyBoxOnly;
        MeshDataPool.Create();
        waterPlaneManager = WaterPlaneTemplate.OrNone()?.Copy().Get<WaterPlaneManager>();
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
