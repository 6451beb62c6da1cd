/*
 * Turns calls about progression into messages for the game server, passed to
 * OperationRequests.Send. The methods return no result; news about tiers, scores and rewards comes
 * back as messages that ProgressionModule handles. Only the welcome reward is guarded against
 * repeated calls, by a flag in the game's ProgressionSession.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Requests to the game server about levels, tiers, scores and rewards.</summary>
public static class ProgressionRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void LocalPlayerLevelChanged(int level) => requests.Send(new ReportLevel(level));

        /// <param name="success">Whether the player has watched the whole ad.</param>
        public void ClaimRewardedAdXP(bool success) => requests.Send(new ClaimRewardedAdXp(success));

        public void ClaimPlayingNewGameRewardedGold() => requests.Send(new ClaimPlayingNewGameRewardedGold());

        /// <summary>Allowed once per session.</summary>
        public void ClaimGamePointWelcomeReward()
        {
            // A reference to the session's field, not a copy. With a copy, the assignment below
            // would be lost and a second call would send again.
            ref bool isClaimed = ref requests.Game.Get<ProgressionSession>().IsWelcomeRewardClaimed;
            if (isClaimed)
            {
                Log.Error("ClaimGamePointWelcomeReward being called twice on the client side");
                return;
            }
            // Set when the claim is sent, without waiting for an answer, so a second call is
            // refused even while the first is under way.
            isClaimed = true;
            requests.Send(new ClaimGamePointWelcomeReward());
        }

        public void GetHighScoreList() => requests.Send(new GetHighScoreList());

        public void GetTopHighScoreList() => requests.Send(new GetTopHighScoreList());

        public void SetTier(GamePassTier tier) => requests.Send(new SetGamePassTier(tier));

        public void SetGamePassTierToSeenOperation(GamePassTier tier) => requests.Send(new SetGamePassTierToSeen(tier));

        public void TogglePreviewTier() => requests.Send(new TogglePreviewTier());

        public void LoseBoosters(string[] kept) => requests.Send(new LoseBoosters(kept));

        public void SetEarningsReportToSeenOperation() => requests.Send(new SetEarningsReportToSeen());

        /// <summary>Resets the player's progress in this game.</summary>
        public void ResetPlayerPlanetData() => requests.Send(new ResetPlayerPlanetData());
    }
}
