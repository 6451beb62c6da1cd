namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>Whatever lives longer than a controller and has to start the next one clean.</summary>
    static readonly Action[] teardown =
    [
        DrawPlane.Reset,
        BadgeManager.Reset,
        MeshDataPool.Destroy,
        LevelingManager.Destroy,
        CullingApiWrapper.Destroy,
        HighlightManager.Reset,
        FirstTimeEventManager.Destroy,
        ThemeRepository.Clear,
        AwayMonitor.Destroy,
        UpdateController.Clear,
        AccessoryDataManager.Reset,
        RewardTracker.Reset,
    ];

    static bool quitHasBeenCalled;

    /// <summary>The one road out of a session. Open requests get a few seconds to finish, then the program ends whatever they do.</summary>
    public static void ApplicationQuit(QuitBaseCallback? quitCallback)
    {
        Log.Info("Application quit");
        if (quitHasBeenCalled)
            return;
        quitHasBeenCalled = true;
        AsyncWWWManager.ShutDown(() =>
        {
            quitCallback?.OnQuit();
            Loop.Quit();
        });
    }

    protected override void OnCreate()
    {
        instance = this;
        quitHasBeenCalled = false;
        MeshDataPool.Create();
        UpdateController.AddUpdateObject(this);
    }

    protected override void OnDestroy()
    {
        foreach (var step in teardown)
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
        IsInitialized = false;
        Game = null!;
        joinState = QBJoinState.None;
        instance = null;
    }
}
