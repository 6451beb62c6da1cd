using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>How everybody reaches the logic of the world and what moves in it.</summary>
public static class LogicAccess
{
    extension(QBNetworkGame game)
    {
        /// <summary>The world's logic, from when the server has told of the world.</summary>
        [OnlyInSessions("game.Find<LogicObjectManager>()")]
        public LogicObjectManager LogicObjectManager => game.Require<LogicObjectManager>();

        /// <summary>When the logic goes on.</summary>
        public LogicObjectManagerClientWrapper LogicClock => game.Require<LogicObjectManagerClientWrapper>();

        /// <inheritdoc cref="LogicObjectManagerClientWrapper.StepTimeStamp"/>
        public int StepTimeStamp => game.LogicClock.StepTimeStamp;
    }

    extension(QBWorldObjectClientManager worldObjects)
    {
        /// <summary>What moves by itself in this world.</summary>
        public MoveableController MoveableController => QBGameControllerBase.Game.Get<MoveableController>();
    }
}
