namespace Pavuro.Foundation;

/// <summary>What everybody may know of the session with the game server. The session fills it in.</summary>
public static class SessionState
{
    /// <summary>How far the player has come on his way into the world.</summary>
    public static QBJoinState JoinState { get; set; }

    public static QBGameMode GameMode { get; set; } = QBGameMode.Play;

    /// <summary>True from the first frame in the world.</summary>
    public static bool IsInWorld { get; set; }

    /// <summary>A builder tries out what he builds.</summary>
    public static bool TriesWorldOut { get; set; }

    /// <summary>In the world and playing, be it that a builder tries his world out.</summary>
    public static bool IsPlaying => JoinState == QBJoinState.Playing && (GameMode == QBGameMode.Play || GameMode == QBGameMode.Edit && TriesWorldOut);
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
