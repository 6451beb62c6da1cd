using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>What the owner of this game gives its players for reaching tiers.</summary>
public static class GamePassProgressionController
{
    /// <summary>He has changed it, or there is something to collect now, or nothing any more.</summary>
    public static ref Listeners<Action> OnGamePassesProgressionUpdate => ref SessionState.Get<Kept>().Updated;

    /// <summary>There is something to collect in this game, and so there are tiers.</summary>
    public static bool IsProgressionEnabled => Settings?.EnableProgression == true;

    static QBGamePassProgressionDataObject? Settings =>
        QBGameControllerBase.WOCMOrNone?.GetWorldObjectsByType(WorldObjectType.GamePassProgressionDataObject)
            .FirstOrDefault() as QBGamePassProgressionDataObject;

    /// <summary>In experience points.</summary>
    public static int GetXPReward(GamePassTier tier) =>
        Settings?.GamePassProgressionDataObjectShared.XpTierRewards.XpTierRewards.GetValueOrDefault(tier) ?? 0;

    /// <summary>Within these the owner sets it.</summary>
    public static RangeValidator<int> GetXPRewardRangeValidator(GamePassTier tier) =>
        Settings!.GamePassProgressionDataObjectSharedValidator!.XpTiersRewardsValidator.XpTierRewardsValidators[tier].RangeValidator;

    /// <summary>For the owner. What lies outside his limits goes to the nearest.</summary>
    public static void SetXPReward(GamePassTier tier, int reward)
    {
        var shared = Settings!.GamePassProgressionDataObjectShared;
        shared.XpTierRewards.XpTierRewards[tier] = GetXPRewardRangeValidator(tier).Validate(reward, fixIfInValid: true);
        Settings.GamePassProgressionDataObjectShared = shared;
    }

    internal static void OnSettingsChanged() => SessionState.Get<Kept>().Updated.All?.Invoke();

    sealed class Kept
    {
        public Listeners<Action> Updated;
    }
}
