using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>How everybody reaches the world.</summary>
public static class WorldAccess
{
    extension(QBGameControllerBase)
    {
        /// <summary>The world's objects; null before the client has joined.</summary>
        public static QBWorldObjectClientManagerNetwork WOCM => QBGameControllerBase.Game?.World?.WorldObjectClientManager!;
    }

    extension(QBNetworkGame game)
    {
        // These are null before the client has joined.

        public WorldNetwork World => game.Find<WorldNetwork>()!;

        public QBWorldObjectClientManagerNetwork WorldObjectClientManager => game.World?.WorldObjectClientManager!;

        public QBMaterialRepository MaterialRepository => game.Find<QBMaterialRepository>()!;

        public QBItemBusinessLogic ItemBusinessLogic => game.Get<QBItemBusinessLogic>();

        public Movers Movers => game.Get<Movers>();

        public TransformNetworkManager TransformNetworkManager => game.Get<TransformNetworkManager>();

        public RuntimeVariableNetworkManager RuntimeVariableNetworkManager => game.Get<RuntimeVariableNetworkManager>();
    }
}
