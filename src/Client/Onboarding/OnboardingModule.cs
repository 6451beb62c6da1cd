/*
 * Loads the first-time state from the profile into FirstTimeEventManager, then passes it each
 * completed event with its reward.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>Handles what players do for the first time.</summary>
public sealed class OnboardingModule : GameModule
{
    public override void Register(MessageDispatcher messages) => messages.OnAnswer<SetFirstTimeEvent, FirstTimeEventAnswer>(answer =>
    {
        if (answer.IsDone)
            FirstTimeEventManager.OnFirstTimeEventResponse(answer.Values.Happened, answer.Values.Reward);
    });

    public override void OnProfile(ProfileMetaDataSent profile)
    {
        StatsWrapper.Count("FirstTime.Success", 1);
        // Requires a profile with MetaData: the ! checks nothing at run time, and null throws
        // here.
        FirstTimeEventManager.Initialize(profile.MetaData!.FirstTimeState);
    }
}
