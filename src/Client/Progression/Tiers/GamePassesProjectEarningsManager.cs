namespace Pavuro.Client.Progression;

/// <summary>What the game has brought its makers.</summary>
public static class GamePassesProjectEarningsManager
{
    public static ref Listeners<Action<ProjectEarningsReport>> OnEarningsDataUpdated => ref SessionState.Get<Kept>().Updated;

    /// <summary>The last report; null before the first.</summary>
    public static ProjectEarningsReport? ProjectEarningReport => SessionState.Get<Kept>().Report;

    public static void UpdateProjectEarningReport(ProjectEarningsReport report)
    {
        SessionState.Get<Kept>().Report = report;
        SessionState.Get<Kept>().Updated.All?.Invoke(report);
    }

    sealed class Kept
    {
        public ProjectEarningsReport? Report;
        public Listeners<Action<ProjectEarningsReport>> Updated;
    }
}
