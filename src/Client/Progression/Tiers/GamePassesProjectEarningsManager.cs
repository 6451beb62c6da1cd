namespace Pavuro.Client.Progression;

/// <summary>The earnings of the game's creators.</summary>
public static class GamePassesProjectEarningsManager
{
    public static ref Listeners<Action<ProjectEarningsReport>> OnEarningsDataUpdated => ref SessionState.Get<PerSession>().Updated;

    /// <summary>The latest report. Null until the first one has arrived.</summary>
    public static ProjectEarningsReport? ProjectEarningReport => SessionState.Get<PerSession>().Report;

    public static void UpdateProjectEarningReport(ProjectEarningsReport report)
    {
        SessionState.Get<PerSession>().Report = report;
        SessionState.Get<PerSession>().Updated.All?.Invoke(report);
    }

    sealed class PerSession
    {
        public ProjectEarningsReport? Report;
        public Listeners<Action<ProjectEarningsReport>> Updated;
    }
}
