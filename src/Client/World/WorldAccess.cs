/*
 * Offers the session's world and its helpers as properties of the game controller and the network
 * game. Nothing is cached here: each access asks the game for the object by its type, so the
 * static properties follow a change of session.
 */
using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Access to the world and its objects.</summary>
public static class WorldAccess
{
    extension(QBGameControllerBase)
    {
        /// <summary>The registry of all world objects.</summary>
        public static QBWorldObjectClientManagerNetwork WOCM => QBGameControllerBase.Game.WorldObjectClientManager;

        /// <summary>Null before the client has joined.</summary>
        public static QBWorldObjectClientManagerNetwork? WOCMOrNull =>
            QBGameControllerBase.GameOrNull?.Find<WorldNetwork>()?.WorldObjectClientManager;
    }

    extension(QBNetworkGame game)
    {
        // Present once WorldModule.OnJoined has stored it. WorldObjectClientManager goes through
        // this property and has the same condition.
        public WorldNetwork World => game.Require<WorldNetwork>();

        public QBWorldObjectClientManagerNetwork WorldObjectClientManager => game.World.WorldObjectClientManager;

        // Stored by WorldModule.OnJoined together with the world.
        public QBMaterialRepository MaterialRepository => game.Require<QBMaterialRepository>();

        public QBItemBusinessLogic ItemBusinessLogic => game.Get<QBItemBusinessLogic>();

        public Movers Movers => game.Get<Movers>();

        public TransformNetworkManager TransformNetworkManager => game.Get<TransformNetworkManager>();

        public RuntimeVariableNetworkManager RuntimeVariableNetworkManager => game.Get<RuntimeVariableNetworkManager>();
    }
}
