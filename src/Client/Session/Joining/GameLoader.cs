namespace Pavuro.Client.Session;

/// <summary>Stands in the start scene, which comes again after a session, and leads on to the game.</summary>
public sealed class GameLoader : Component
{
    public const string StartScene = "Start", GameBaseScene = "Base";

    [OutlivesSessions("Remembers that there was one.")]
    static bool followsSession;

    /// <summary>Replaces everything by the start scene.</summary>
    public static void UnloadGame() => Scenes.Load(StartScene);

    protected override void Start()
    {
        if (followsSession)
            GC.Collect();
        followsSession = true;
        Scenes.Load(GameBaseScene);
    }
}
