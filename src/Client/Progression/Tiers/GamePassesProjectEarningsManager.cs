namespace Pavuro.Client.Progression;

/// <summary>The earnings of the game's creators.</summary>
public static class GamePassesProjectEarningsManager
{
    public static ref Listeners<Action<ProjectEarningsReport>> OnEarningsDataUpdated => ref SessionState.Get<Kept>().Updated;

    /// <summary>The latest report. Null until the first one has arrived.</summary>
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
