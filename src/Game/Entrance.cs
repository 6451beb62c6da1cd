using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>Leads into the game, and back into it when the connection was lost.</summary>
sealed class Entrance(LocalServer server)
{
    /// <summary>Leads into the game as before.</summary>
    Action? enterAgain;

    bool hasAsked;

    /// <summary>Why there is no session to be had, if that is so.</summary>
    internal static string? Failure => QBGameControllerBase.LaunchArguments.Exception?.InnerException?.Message;

    /// <summary>On the server of this machine.</summary>
    internal SceneLoad Enter(SessionRequest request) => Enter(() => server.CreateSessionPackage(request), request.Language);

    internal SceneLoad Enter(string package) => Enter(() => package);

    /// <summary>By a scene in which one says where and as whom.</summary>
    internal void EnterBy(string scene)
    {
        enterAgain = () => Scenes.Load(scene);
        enterAgain();
    }

    /// <summary>
    /// After a session that the player didn't end himself he is told why, and can return. False when the program is to end, also because it
    /// couldn't begin.
    /// </summary>
    internal bool AsksWhetherToGoOn()
    {
        if (QBGameControllerBase.PartingWords is null || enterAgain is null || (Failure is not null && !hasAsked))
            return false;
        hasAsked = true;
        Scenes.Clear();
        PartingScreen.Return = enterAgain;
        Scenes.Load(PartingScreen.Scene);
        return true;
    }

    /// <param name="language">If it is known already.</param>
    SceneLoad Enter(Func<string> createPackage, string? language = null)
    {
        enterAgain = () => Enter(createPackage, language);
        TM.ExpectLanguage(language);
        // The server may have to start first. Meanwhile the player sees that the game does.
        QBGameControllerBase.LaunchArguments = Task.Run<string[]>(() => [createPackage()]);
        return Scenes.Load(GameLoader.StartScene);
    }
}
