using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>Starts the game, and restarts it after the connection was lost.</summary>
sealed class GameLauncher(LocalServer server)
{
    /// <summary>Joins the same way as before.</summary>
    Action? enterAgain;

    bool hasAsked;

    /// <summary>Why there is no session, or null.</summary>
    internal static string? Failure => QBGameControllerBase.LaunchArguments.Exception?.InnerException?.Message;

    /// <summary>Joins a world on this computer's server.</summary>
    internal SceneLoad Enter(SessionRequest request) => Enter(() => server.CreateSessionPackage(request), request.Language);

    internal SceneLoad Enter(string package)
    {
        // The server's response may contain another language, but until then, the player already sees the start screen.
        TM.ExpectLanguage(TM.SystemLanguage);
        return Enter(() => server.Resume(package));
    }

    /// <summary>Joins with a scene in which the player chooses server and account.</summary>
    internal void EnterBy(string scene)
    {
        enterAgain = () =>
        {
            // It may not have started the first time, for example because the previous game was still ending.
            server.Begin();
            Scenes.Load(scene);
        };
        enterAgain();
    }

    /// <summary>
    /// Opens the screen that explains why the session has ended and lets the player return. Returns false if the program should end:
    /// because the player ended the session, or because the first one couldn't start.
    /// </summary>
    internal bool AsksWhetherToGoOn()
    {
        if (QBGameControllerBase.DisconnectMessage is null || enterAgain is null || (Failure is not null && !hasAsked))
            return false;
        hasAsked = true;
        Scenes.Clear();
        DisconnectScreen.Return = enterAgain;
        Scenes.Load(DisconnectScreen.Scene);
        return true;
    }

    /// <param name="language">Null if it isn't known yet. Returning players then have that of their last session.</param>
    SceneLoad Enter(Func<string> createPackage, string? language = null)
    {
        enterAgain = () => Enter(createPackage, language);
        if (language is not null)
            TM.ExpectLanguage(language);
        // The server may have to start first. Meanwhile, the player sees the start screen.
        QBGameControllerBase.LaunchArguments = Task.Run<string[]>(() => [createPackage()]);
        return Scenes.Load(GameLoader.StartScene);
    }
}
