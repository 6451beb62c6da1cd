using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Notifies the game server about reached goals. The server checks that the player is close enough.</summary>
public static class GoalRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>An object of the local player has touched an item to take, or a target for deliveries.</summary>
        public void ReachGoal(int goal, int instigator) => requests.TriggerBoxEnter(goal, instigator);

        public void ReportCaptureFlag(int flag, int instigator)
        {
            requests.ReportPlace(instigator);
            requests.Send(new ReportCaptureFlag(flag));
        }

        /// <param name="time">The time of the run in ms.</param>
        public void ReportReachedTimeAttackFlag(int time, int flag, int instigator)
        {
            requests.ReportPlace(instigator);
            requests.Send(new ReportReachedTimeAttackFlag(time, flag));
        }
    }
}
