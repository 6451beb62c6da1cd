namespace Pavuro.Foundation;

/// <summary>
/// The public state of the session with the game server, and all other state that the client's modules store for the session. Everything is
/// reset when the session ends.
/// </summary>
public static class SessionState
{
    [OutlivesSessions("Is replaced when a session ends.")]
    static Present present = new();

    /// <summary>The progress of joining the world.</summary>
    public static QBJoinState JoinState
    {
        get => present.JoinState;
        set => present.JoinState = value;
    }

    public static QBGameMode GameMode
    {
        get => present.GameMode;
        set => present.GameMode = value;
    }

    /// <summary>Whether the first frame in the world has started.</summary>
    public static bool IsInWorld
    {
        get => present.IsInWorld;
        set => present.IsInWorld = value;
    }

    /// <summary>Whether a builder is playtesting the world.</summary>
    public static bool TriesWorldOut
    {
        get => present.TriesWorldOut;
        set => present.TriesWorldOut = value;
    }

    /// <summary>Whether the world is being played, including playtests, and not edited.</summary>
    public static bool IsInPlay => GameMode == QBGameMode.Play || GameMode == QBGameMode.Edit && TriesWorldOut;

    /// <summary>Whether the player has joined the world and it is being played.</summary>
    public static bool IsPlaying => JoinState == QBJoinState.Playing && IsInPlay;

    /// <inheritdoc cref="AreaStore.Get"/>
    public static T Get<T>() where T : class, new() => present.Get<T>();

    /// <inheritdoc cref="AreaStore.Find"/>
    public static T? Find<T>() where T : class => present.Find<T>();

    public static T Set<T>(T thing) where T : class? => present.Set(thing);

    /// <summary>Ends the session. State that is stored from now on belongs to the next one.</summary>
    public static void End()
    {
        present.End();
        present = new();
    }

    sealed class Present : AreaStore
    {
        public QBJoinState JoinState;
        public QBGameMode GameMode = QBGameMode.Play;
        public bool IsInWorld, TriesWorldOut;

        public void End() => EndThings();
    }
}

/// <summary>The client's progress of joining a world.</summary>
public enum QBJoinState
{
    None = 0,
    Joining = 1,
    LoadGUI = 2,
    Playing = 3,
}

/// <summary>The state of the connection to the game server.</summary>
public enum QBConnState
{
    Disconnected = 0,
    DisconnectedByUser = 1,
    Connecting = 2,
    Joining = 3,
    Joined = 4,
    Disconnecting = 5,
    Exception = 6,
    TimeoutDisconnect = 7,
    SendError = 8,
    HandlingException = 9,
}
