namespace Pavuro.Client.Session;

/// <summary>
/// One area of the game: what it hears of the server, and what it does at the turning points of a session. Nothing needs to be
/// overridden. All areas stand in the list of Areas.cs and are called in its order.
/// </summary>
public abstract class GameArea
{
    /// <summary>The present session.</summary>
    protected static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>A session with a game server begins: says which events and answers the area handles.</summary>
    public virtual void Register(ServerMessages messages)
    {
    }

    /// <summary>The session is over: whatever lives longer than it starts the next one clean.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>All scenes of the session are gone, too: nobody may listen on into the next one.</summary>
    public virtual void PostReset()
    {
    }
}
