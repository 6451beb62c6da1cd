namespace Pavuro.Client.Session;

/// <summary>
/// One area of the game: what it hears of the server, and its part in the life of a session. Nothing needs to be overridden. All areas
/// stand in the list of Areas.cs and are called in its order. What an area keeps for a session lies in <see cref="AreaStore"/>.
/// </summary>
public abstract class GameArea
{
    /// <summary>The present session. Without one it throws.</summary>
    protected static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>The game's root object stands, with all that the scene gives it.</summary>
    public virtual void Start(QBGameControllerBase root)
    {
    }

    /// <summary>A session with a game server begins: says which events and answers the area handles.</summary>
    public virtual void Register(ServerMessages messages)
    {
    }

    /// <summary>The server lets the player in and tells the rules.</summary>
    public virtual void OnJoined(JoinAnswer answer)
    {
    }

    /// <summary>The server tells how things stand, before it sends the world.</summary>
    public virtual void OnSetup(ModeSetup setup)
    {
    }

    /// <summary>The server tells what the player's account remembers.</summary>
    /// <param name="profile">Could be read: nothing of it is missing.</param>
    public virtual void OnProfile(ProfileMetaDataTold profile)
    {
    }

    /// <summary>Somebody was there before.</summary>
    public virtual void OnPlayerFound(QBPlayer player, PlayerRecord record)
    {
    }

    /// <summary>Somebody is about to be forgotten.</summary>
    public virtual void OnPlayerLeft(QBPlayer player)
    {
    }

    /// <summary>The first frame in the world.</summary>
    public virtual void OnEntered()
    {
    }

    /// <summary>Once a frame of the session, also on the way into the world. The server has been heard.</summary>
    public virtual void Update()
    {
    }

    /// <summary>Once a frame in the world, when everything has moved.</summary>
    public virtual void LateUpdate()
    {
    }

    /// <summary>A round begins or is over. Here those come first that build on others: they still find everything as it was.</summary>
    public virtual void OnRound(QBGameStateType state)
    {
    }

    /// <summary>The program ends: nothing goes on, and nothing is shown any more.</summary>
    public virtual void OnQuit()
    {
    }
}
