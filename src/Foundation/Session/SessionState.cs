namespace Pavuro.Foundation;

/// <summary>
/// What everybody may know of the session with the game server, which fills it in, and whatever the parts of the client keep for it under
/// static names. All of it goes with the session; the next one finds everything as it was when the program began.
/// </summary>
public static class SessionState
{
    [OutlivesSessions("Everything that ends with a session hangs here.")]
    static Present present = new();

    /// <summary>How far the player has come on his way into the world.</summary>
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

    /// <summary>True from the first frame in the world.</summary>
    public static bool IsInWorld
    {
        get => present.IsInWorld;
        set => present.IsInWorld = value;
    }

    /// <summary>A builder tries out what he builds.</summary>
    public static bool TriesWorldOut
    {
        get => present.TriesWorldOut;
        set => present.TriesWorldOut = value;
    }

    /// <summary>The world is played and not built, be it that a builder tries it out.</summary>
    public static bool IsPlayed => GameMode == QBGameMode.Play || GameMode == QBGameMode.Edit && TriesWorldOut;

    /// <summary>In the world, and it is played.</summary>
    public static bool IsPlaying => JoinState == QBJoinState.Playing && IsPlayed;

    /// <inheritdoc cref="AreaStore.Get"/>
    public static T Get<T>() where T : class, new() => present.Get<T>();

    /// <inheritdoc cref="AreaStore.Find"/>
    public static T? Find<T>() where T : class => present.Find<T>();

    public static T Set<T>(T thing) where T : class? => present.Set(thing);

    /// <summary>The session is over. Whatever is kept from now on belongs to the next one.</summary>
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

/// <summary>How far a client has come on its way into the world.</summary>
public enum QBJoinState
{
    None = 0,
    Joining = 1,
    LoadGUI = 2,
    Playing = 3,
}

/// <summary>What the connection to the game server is doing.</summary>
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
