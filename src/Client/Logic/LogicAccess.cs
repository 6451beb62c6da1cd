using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>How everybody reaches the logic of the world and what moves in it.</summary>
public static class LogicAccess
{
    extension(QBNetworkGame game)
    {
        /// <summary>The world's logic. Null before the server has told of the world.</summary>
        public LogicObjectManagerClient LogicObjectManager => game.Find<LogicObjectManagerClient>()!;

        /// <summary>How far the logic may be computed, in ms of logic time.</summary>
        public int StepTimeStamp => game.Find<LogicObjectManagerClientWrapper>()?.StepTimeStamp ?? 0;

        internal LogicObjectManagerClientWrapper LogicClock =>
            game.Find<LogicObjectManagerClientWrapper>() ?? throw new InvalidOperationException("The logic's clock has not been set yet.");
    }

    extension(QBWorldObjectClientManager worldObjects)
    {
        /// <summary>What moves by itself in this world.</summary>
        public MoveableController MoveableController => QBGameControllerBase.Game.Get<MoveableController>();
    }
}
