namespace Pavuro.Client.Progression;

/// <summary>Gold for playing a game for the first time. So far only whether there is any.</summary>
public sealed class GoldRewardManager
{
    public bool GameRewardsGold { get; private set; }

    public void Initialize(bool gameRewardsGold) => GameRewardsGold = gameRewardsGold;
}
