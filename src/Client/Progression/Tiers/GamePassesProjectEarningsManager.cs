namespace Pavuro.Client.Progression;

/// <summary>What the game has brought its makers.</summary>
public static class GamePassesProjectEarningsManager
{
    public static event Action<ProjectEarningsReport>? OnEarningsDataUpdated;

    /// <summary>The last report; null before the first.</summary>
    public static ProjectEarningsReport? ProjectEarningReport { get; private set; }

    public static void UpdateProjectEarningReport(ProjectEarningsReport report)
    {
        ProjectEarningReport = report;
        OnEarningsDataUpdated?.Invoke(report);
    }
}
