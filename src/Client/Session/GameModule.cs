namespace Pavuro.Client.Session;

/// <summary>
/// A feature of the game, which handles messages from the server and takes part in a session. All overrides are optional. GameModules.cs
/// lists the modules in the order in which they are called. Data that belongs to a session is stored in <see cref="ModuleStore"/>.
/// </summary>
public abstract class GameModule
{
    /// <summary>The current session. Throws if there is none.</summary>
    protected static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>Called when the game's root object exists, with everything that the scene provides.</summary>
    public virtual void Start(QBGameControllerBase root)
    {
    }

    /// <summary>Called when a session with a game server begins. Registers the events and responses that the module handles.</summary>
    public virtual void Register(MessageDispatcher messages)
    {
    }

    /// <summary>Called when the server has accepted the player and sent the rules.</summary>
    public virtual void OnJoined(JoinAnswer answer)
    {
    }

    /// <summary>Called when the server sends the current state, before it sends the world.</summary>
    public virtual void OnSetup(ModeSetup setup)
    {
    }

    /// <summary>Called when the server sends the data stored in the player's account.</summary>
    /// <param name="profile">Valid and complete.</param>
    public virtual void OnProfile(ProfileMetaDataSent profile)
    {
    }

    /// <summary>Called for each player who joined earlier.</summary>
    public virtual void OnPlayerFound(QBPlayer player, PlayerRecord record)
    {
    }

    /// <summary>Called before a player is removed.</summary>
    public virtual void OnPlayerLeft(QBPlayer player)
    {
    }

    /// <summary>Called in the first frame in the world.</summary>
    public virtual void OnEntered()
    {
    }

    /// <summary>Called every frame of the session, even while joining, after receiving the server's messages.</summary>
    public virtual void Update()
    {
    }

    /// <summary>Called every frame in the world, after everything has moved.</summary>
    public virtual void LateUpdate()
    {
    }

    /// <summary>
    /// Called when a round begins or ends, in reverse order: modules that depend on others still find their state unchanged.
    /// </summary>
    public virtual void OnRound(QBGameStateType state)
    {
    }

    /// <summary>Called before the game disconnects because the player leaves. Last chance to send something.</summary>
    public virtual void OnLeaving()
    {
    }

    /// <summary>Called when the program ends. Nothing is updated or shown afterwards.</summary>
    public virtual void OnQuit()
    {
    }
}
