using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Who wants to know how a round ended.</summary>
public static class RoundEnd
{
    sealed class News
    {
        public Listeners<Action<RoundResult?>> OnWinningConditionFulfilled;
        public RoundResult? Last;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>The round was won; null when it ended otherwise.</summary>
        public ref Listeners<Action<RoundResult?>> OnWinningConditionFulfilled => ref game.Get<News>().OnWinningConditionFulfilled;

        /// <summary>How the last round was won in which this player was there; null before.</summary>
        public ref RoundResult? LastRoundResult => ref game.Get<News>().Last;
    }
}
