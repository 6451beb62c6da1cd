using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>How everybody reaches rounds, teams and scores.</summary>
public static class GameModesAccess
{
    sealed class RoundEnd
    {
        public Listeners<Action<RoundResult?>> OnWinningConditionFulfilled;
        public RoundResult? Last;
    }

    extension(QBGameControllerBase)
    {
        public static FlagDebriefingControl FlagDebriefingControl => QBGameControllerBase.Game.Get<FlagDebriefingControl>();
    }

    extension(QBNetworkGame game)
    {
        public QBTeamManager TeamManager => game.Get<QBTeamManager>();

        public GameStatCounterManager GameStatCounterManager => game.Get<GameStatCounterManager>();

        public QBGameCoinManager GameCoinManager => game.Get<QBGameCoinManager>();

        public FakeGamePointGainEffectManager FakeGamePointGainEffectManager => game.Get<FakeGamePointGainEffectManager>();

        public WinningConditionManager WinningConditionManager =>
            game.Find<WinningConditionManager>() ?? game.Set(new WinningConditionManager(game.GameStatCounterManager));

        /// <summary>The round was won; null when it ended otherwise.</summary>
        public ref Listeners<Action<RoundResult?>> OnWinningConditionFulfilled => ref game.Get<RoundEnd>().OnWinningConditionFulfilled;

        /// <summary>How the last round was won in which this player was there; null before.</summary>
        public ref RoundResult? LastRoundResult => ref game.Get<RoundEnd>().Last;
    }

    extension(QBPlayer player)
    {
        public int GetGameStat(GameStatCounterType type) =>
            QBGameControllerBase.Game.GameStatCounterManager.GetActorCount(type, player.Team, player.ActorNr);
    }
}
