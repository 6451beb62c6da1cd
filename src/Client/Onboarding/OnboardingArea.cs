/*
 * Subscribes to the server's profile message, which fills the first-time event, highlight and gold
 * reward managers, and to answers about first-time events, whose rewards go to
 * FirstTimeEventManager.
 */
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>What new players are shown.</summary>
public sealed class OnboardingArea : GameArea
{
    public override void Register(ServerMessages messages)
    {
        messages.On<ProfileMetaDataTold>(OnProfileMetaData);
        messages.OnAnswer<SetFirstTimeEvent, FirstTimeEventAnswer>(answer =>
        {
            if (answer.IsDone)
                FirstTimeEventManager.OnFirstTimeEventResponse(answer.Values.Happened, answer.Values.Reward);
        });
    }

    static void OnProfileMetaData(ProfileMetaDataTold profile)
    {
        // Set before the early return, so a failed profile is recorded too, while the managers
        // keep their state.
        FirstTimeEventManager.GetProfileMetaDataOk = profile.IsOk;
        if (!profile.IsOk)
            return;
        // Checks all three parts before using one, so an incomplete profile throws before a
        // manager is initialized.
        if (profile is not { MetaData: { } metaData, Highlights: { } highlights, GameRewardsGold: { } gameRewardsGold })
            throw new ParameterException("A profile with something missing");
        StatsWrapper.Count("FirstTime.Success", 1);
        FirstTimeEventManager.Initialize(metaData.FirstTimeState);
        HighlightManager.Init(highlights);
        QBInputWrapper.MouseSensitivityModifier = metaData.MS;
        QBGameControllerBase.GoldRewardManager.Initialize(gameRewardsGold);
        Log.Info($"Gold rewarded game: {gameRewardsGold}");
    }
}
