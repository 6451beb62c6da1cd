using Pavuro.Cubes;

namespace Pavuro.Client.Session;

/// <summary>
/// Stands in the start scene and leads on to the game. When the start scene was loaded again after a session, it first sees to it
/// that nothing of that session is left.
/// </summary>
public sealed class GameLoader : Component
{
    public const string StartScene = "Start", GameBaseScene = "Base";

    static readonly Action[] postResetCleanups =
    [
        CullingApiWrapper.PostDestroyCleanup,
        QBGameControllerBase.PostDestroyCleanup,
        AsyncWWWManager.PostResetCleanup,
        ResolutionManager.PostDestroyCleanup,
    ];

    static bool applicationStartUp = true;
    bool followsSession;

    /// <summary>Replaces everything by the start scene.</summary>
    public static void UnloadGame() => Scenes.Load(StartScene);

    protected override void OnCreate()
    {
        followsSession = !applicationStartUp;
        applicationStartUp = false;
        if (!followsSession)
            return;
        foreach (var cleanup in postResetCleanups)
            cleanup();
        foreach (var area in QBGameControllerBase.PresentAreas)
            area.PostReset();
    }

    protected override void Start()
    {
        if (followsSession)
            GC.Collect();
        Scenes.Load(GameBaseScene);
    }
}
