namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Teams, flags, tiers, levels and roles.
    public sealed partial class OperationRequests
    {
        bool gamepointWelcomeClaimed;

        /// <summary>Changes to a team that the world has.</summary>
        public void SetTeam(QBTeam team)
        {
            if (networkGame.TeamManager.IsTeamActive(team))
                Send(QBOperationCodes.SetTeam, new() { { Param.Team, team } });
        }

        public void ReportCaptureFlag(int flagId) => Send(QBOperationCodes.ReportCaptureFlag, new() { { Param.Id, flagId } });

        public void ReportReachedTimeAttackFlag(int time, int flagId) =>
            Send(QBOperationCodes.ReportReachedTimeAttackFlag, new() { { Param.Time, time }, { Param.Id, flagId } });

        public void LocalPlayerLevelChanged(int level) => Send(QBOperationCodes.LevelChanged, new() { { Param.Level, level } });

        /// <param name="success">The advertisement was seen to its end.</param>
        public void ClaimRewardedAdXP(bool success) => Send(QBOperationCodes.ClaimRewardedAdXP, new() { { Param.Flag, success } });

        public void ClaimPlayingNewGameRewardedGold() => Send(QBOperationCodes.ClaimPlayingNewGameRewardedGold);

        /// <summary>Once a session.</summary>
        public void ClaimGamePointWelcomeReward()
        {
            if (gamepointWelcomeClaimed)
            {
                Log.Error("ClaimGamePointWelcomeReward being called twice on the client side");
                return;
            }
            gamepointWelcomeClaimed = true;
            Send(QBOperationCodes.ClaimGamePointWelcomeReward);
        }

        public void GetHighScoreList() => Send(QBOperationCodes.GetHighScoreList);

        public void GetTopHighScoreList() => Send(QBOperationCodes.GetTopHighScoreList);

        public void SetTier(GamePassTier tier) => Send(QBOperationCodes.SetGamePassTierOperation, new() { { Param.Payload, tier } });

        public void SetGamePassTierToSeenOperation(GamePassTier tier) =>
            Send(QBOperationCodes.SetGamePassTierToSeenOperation, new() { { Param.Payload, tier } });

        public void TogglePreviewTier() => Send(QBOperationCodes.TogglePreviewTierOperation);

        public void SetEarningsReportToSeenOperation() => Send(QBOperationCodes.SetEarningsReportToSeenOperation);

        /// <summary>Forgets how far the player has come in this game.</summary>
        public void ResetPlayerPlanetData() => Send(QBOperationCodes.ResetPlayerPlanetData);

        /// <summary>Asks for the role that an object of the world describes.</summary>
        public void CreateSpawnRole(int spawnerWoId) => Send(QBOperationCodes.CreateSpawnRole, new() { { Param.Object, spawnerWoId } });

        /// <param name="woId">The avatar that the player becomes.</param>
        public void SetActiveSpawnRole(int woId) => Send(QBOperationCodes.SetActiveSpawnRole, new() { { Param.Id, woId } });

        public void SetSpawnRoleBody(int creatorWoId, int bodyDbId) =>
            Send(QBOperationCodes.SetSpawnRoleBody, new() { { Param.Object, creatorWoId }, { Param.Id, bodyDbId } });

        /// <summary>Asks for all bodies that roles can have.</summary>
        public void GetAvatarBodies() => Send(QBOperationCodes.GetAvatarBodies);
    }
}
