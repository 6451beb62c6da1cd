using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Who wants to know how a round ended.</summary>
public static class RoundEnd
{
    sealed class Listeners
    {
        public Action<IWinningCondition?>? OnWinningConditionFulfilled;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>The round was won; null when it ended otherwise.</summary>
        public ref Action<IWinningCondition?>? OnWinningConditionFulfilled => ref game.Get<Listeners>().OnWinningConditionFulfilled;
    }
}
