using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>How everybody reaches rounds, teams and scores.</summary>
public static class GameModesAccess
{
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
    }

    extension(QBPlayer player)
    {
        public int GetGameStat(GameStatCounterType type) =>
            QBGameControllerBase.Game.GameStatCounterManager.GetActorCount(type, player.Team, player.ActorNr);
    }
}
