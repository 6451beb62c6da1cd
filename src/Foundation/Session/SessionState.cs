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
