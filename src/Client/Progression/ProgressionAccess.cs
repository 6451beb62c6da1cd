using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Provides access to levels and rewards.</summary>
public static class ProgressionAccess
{
    extension(QBGameControllerBase)
    {
        public static GoldRewardManager GoldRewardManager => QBGameControllerBase.Game.Get<GoldRewardManager>();

        public static TimeReward TimeReward => QBGameControllerBase.Game.Get<TimeReward>();
    }

    extension(QBNetworkGame game)
    {
        public LevelRewardsManager LevelRewardsManager => game.Get<LevelRewardsManager>();

        public GameTierShopRepository GameTierShopRepository => game.Get<GameTierShopRepository>();
    }

    extension(QBLocalPlayer player)
    {
        public BoostController BoostController => player.Get<BoostController>();

        /// <summary>Called when the player's level and XP are known.</summary>
        public ref Listeners<Action> OnInitializeLeveling => ref player.Find<PlayerLeveling>()!.OnInitialized;

        /// <summary>Called when the player has gained XP that should be shown.</summary>
        public ref Listeners<Action<XPProgressData>> OnXPProgressData => ref player.Find<PlayerLeveling>()!.OnProgress;

        /// <summary>Null before <see cref="get_OnInitializeLeveling"/>.</summary>
        public XPProgressData? XPProgressData => player.Find<PlayerLeveling>()?.Progress?.XPProgressData;

        public bool CanGetXPProgressData => player.XPProgressData is not null;

        public void InitializeLeveling(InitialLevelData data) => player.Find<PlayerLeveling>()!.Initialize(data);

        /// <summary>Call this when the server has granted XP.</summary>
        public void AddXp(int currentXp, XPRewardType type, int delta, int memberCount)
        {
            if (LevelingManager.IsInitialized)
                player.Find<PlayerLeveling>()!.Progress!.Update(currentXp, type, delta, memberCount);
        }
    }
}
