using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Access to the world's logic and to moving objects.</summary>
public static class LogicAccess
{
    extension(QBNetworkGame game)
    {
        /// <summary>The world's logic. Available once the server has sent the world's settings.</summary>
        [OnlyInSessions("game.Find<LogicObjectManager>()")]
        public LogicObjectManager LogicObjectManager => game.Require<LogicObjectManager>();

        /// <summary>Decides when the logic advances.</summary>
        public LogicObjectManagerClientWrapper LogicClock => game.Require<LogicObjectManagerClientWrapper>();

        /// <inheritdoc cref="LogicObjectManagerClientWrapper.StepTimeStamp"/>
        public int StepTimeStamp => game.LogicClock.StepTimeStamp;
    }

    extension(QBWorldObjectClientManager worldObjects)
    {
        /// <summary>All objects that move by themselves.</summary>
        public MoveableController MoveableController => QBGameControllerBase.Game.Get<MoveableController>();
    }
}
