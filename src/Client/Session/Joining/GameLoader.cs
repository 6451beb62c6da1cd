namespace Pavuro.Client.Session;

/// <summary>Part of the start scene, which is loaded again after a session. Loads the game's scene.</summary>
public sealed class GameLoader : Component
{
    public const string StartScene = "Start", GameBaseScene = "Base";

    [OutlivesSessions("Records that there was a previous session.")]
    static bool followsSession;

    /// <summary>Replaces all scenes with the start scene.</summary>
    public static void UnloadGame() => Scenes.Load(StartScene);

    protected override void Start()
    {
        if (followsSession)
            GC.Collect();
        followsSession = true;
        Scenes.Load(GameBaseScene);
    }
}
