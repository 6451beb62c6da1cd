using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>Leads into the game, and back into it when the connection was lost.</summary>
sealed class Entrance(LocalServer server)
{
    Func<string>? createPackage;

    /// <summary>On the server of this machine.</summary>
    internal SceneLoad Enter(SessionRequest request) => Enter(() => server.CreateSessionPackage(request));

    internal SceneLoad Enter(string package) => Enter(() => package);

    /// <summary>After a session that the player didn't end himself he is told why, and can return. False when the program is to end.</summary>
    internal bool AsksWhetherToGoOn()
    {
        if (QBGameControllerBase.PartingWords is null || createPackage is null)
            return false;
        Scenes.Clear();
        PartingScreen.Return = () => Enter(createPackage);
        Scenes.Load(PartingScreen.Scene);
        return true;
    }

    SceneLoad Enter(Func<string> createPackage)
    {
        this.createPackage = createPackage;
        QBGameControllerBase.LaunchArguments = [createPackage()];
        return Scenes.Load(GameLoader.StartScene);
    }
}
