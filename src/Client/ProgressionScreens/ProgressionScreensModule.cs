/*
 * Ties the progression screens to the session's events: it registers level-up notifications,
 * passes on ready ads to FreeXPOffer, and starts and updates the session's TimedPlayReward.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The screens that show the player's progress and rewards.</summary>
public sealed class ProgressionScreensModule : GameModule
{
    static TimedPlayReward TimedReward => SessionState.Get<TimedPlayReward>();

    public override void Register(MessageDispatcher messages) => LevelUpNotification.Register();

    public override void OnJoined(JoinAnswer answer) => Game.SubscribeToEvent<XpRewardedAdReady>(static _ => FreeXPOffer.OnReady());

    public override void OnEntered()
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Play && !QBGameControllerBase.IsTouristSession
            && !QBGameControllerBase.UsingDevSessionData)
            TimedReward.Initialize();
    }

    /// <summary>
    /// Also runs in sessions where Initialize was skipped; RewardAvailable is then still false, so
    /// the call returns at once.
    /// </summary>
    public override void Update() => TimedReward.Update();
}
