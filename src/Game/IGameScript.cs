namespace Pavuro.Game;

/// <summary>
/// Plays the game in place of a person. A program that tests the game sets <see cref="Current"/> and then runs this one, as tools/Stage
/// does.
/// </summary>
interface IGameScript
{
    /// <summary>Null when a person plays.</summary>
    static IGameScript? Current { get; set; }

    /// <summary>Whether the script needs a game server.</summary>
    bool JoinsGame { get; }

    bool HasEnded { get; }

    /// <summary>Null if nothing went wrong.</summary>
    string? Failure { get; }

    /// <summary>Called once the window is open, and again for each further script.</summary>
    /// <param name="entrance">For joining worlds.</param>
    void Start(GameLauncher entrance);

    /// <summary>Called after each frame is drawn, before it is shown.</summary>
    void Step();

    /// <summary>Waits for another script. Returns the data folder of its server, or null when the game should end.</summary>
    string? TakeNext();
}
