using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>The rewards that this game's owner gives players for reaching tiers.</summary>
public static class GamePassProgressionController
{
    /// <summary>Called when the owner has changed the rewards, or when tiers have been enabled or disabled.</summary>
    public static ref Listeners<Action> OnGamePassesProgressionUpdate => ref SessionState.Get<PerSession>().Updated;

    /// <summary>Whether the game has crystals, and therefore tiers.</summary>
    public static bool IsProgressionEnabled => Settings?.EnableProgression == true;

    static QBGamePassProgressionDataObject? Settings =>
        QBGameControllerBase.WOCMOrNull?.GetWorldObjectsByType(WorldObjectType.GamePassProgressionDataObject)
            .FirstOrDefault() as QBGamePassProgressionDataObject;

    /// <summary>In experience points.</summary>
    public static int GetXPReward(GamePassTier tier) =>
        Settings?.GamePassProgressionDataObjectShared.XpTierRewards.XpTierRewards.GetValueOrDefault(tier) ?? 0;

    /// <summary>The limits for the owner's setting.</summary>
    public static RangeValidator<int> GetXPRewardRangeValidator(GamePassTier tier) =>
        Settings!.GamePassProgressionDataObjectSharedValidator!.XpTiersRewardsValidator.XpTierRewardsValidators[tier].RangeValidator;

    /// <summary>For the owner. Values outside the limits are clamped.</summary>
    public static void SetXPReward(GamePassTier tier, int reward)
    {
        var shared = Settings!.GamePassProgressionDataObjectShared;
        shared.XpTierRewards.XpTierRewards[tier] = GetXPRewardRangeValidator(tier).Validate(reward, fixIfInValid: true);
        Settings.GamePassProgressionDataObjectShared = shared;
    }

    internal static void OnSettingsChanged() => SessionState.Get<PerSession>().Updated.All?.Invoke();

    sealed class PerSession
    {
        public Listeners<Action> Updated;
    }
}
