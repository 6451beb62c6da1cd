using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>What the client tells the game server about goals, which gives them only to who is near.</summary>
public static class GoalRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>
        /// Something of this player's has come to a thing that is to be taken, or to a place where something is to be delivered.
        /// </summary>
        public void ReachGoal(int goal, int instigator) => requests.TriggerBoxEnter(goal, instigator);

        public void ReportCaptureFlag(int flag, int instigator)
        {
            requests.ReportPlace(instigator);
            requests.Send(new ReportCaptureFlag(flag));
        }

        /// <param name="time">Of the run, in ms.</param>
        public void ReportReachedTimeAttackFlag(int time, int flag, int instigator)
        {
            requests.ReportPlace(instigator);
            requests.Send(new ReportReachedTimeAttackFlag(time, flag));
        }
    }
}
