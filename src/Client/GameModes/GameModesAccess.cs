using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Access to rounds, teams and scores.</summary>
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

        /// <summary>The round has ended. Null if nobody has won.</summary>
        public ref Listeners<Action<RoundResult?>> OnWinningConditionFulfilled => ref game.Get<RoundEnd>().OnWinningConditionFulfilled;

        /// <summary>The result of the last round won while this player was in the session. Null before that.</summary>
        public ref RoundResult? LastRoundResult => ref game.Get<RoundEnd>().Last;
    }

    extension(QBPlayer player)
    {
        public int GetGameStat(GameStatCounterType type) =>
            QBGameControllerBase.Game.GameStatCounterManager.GetActorCount(type, player.Team, player.ActorNr);
    }
}
