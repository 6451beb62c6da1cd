namespace Pavuro.Client.Flow;

/// <summary>Stands in the news of the player's death, which stay until it has been told, too.</summary>
public interface IDeathNews
{
    bool IsTelling { get; }

    /// <summary>He has just died. What has nothing to tell hides.</summary>
    void Begin();
}

/// <summary>
/// Sits among the screens of death: something that the player sees after the news and before he goes on, such as what he has reached.
/// </summary>
public interface IDeathStep
{
    /// <summary>False when there is nothing to be seen.</summary>
    /// <param name="goOn">Called once, when he has seen it.</param>
    bool TryShow(Action goOn);
}

/// <summary>Sits among the screens of death: settles what ends with a life before the player can begin the next.</summary>
public interface ILifeEnd
{
    /// <param name="goOn">Not called where the player has to choose anew what he is.</param>
    void Settle(Action goOn);
}

/// <summary>Sits among the screens of death: lets the player keep something that he would lose. He gets one offer at most.</summary>
public interface IDeathOffer
{
    /// <summary>There is something to keep.</summary>
    bool IsWanted { get; }

    /// <summary>With a <see cref="ReviveUIHandlerBase"/>.</summary>
    SceneObject? Template { get; }
}
