namespace Pavuro.Foundation;

/// <summary>When a request may start.</summary>
public enum WWWRequestPriority
{
    /// <summary>In the world only, four at a time.</summary>
    WaitUntilSyncronizingIsDone = 0,

    /// <summary>At any time, four at a time.</summary>
    ExecuteWhileSyncronizing = 1,

    /// <summary>At once.</summary>
    ExecuteIgnoreAllConstraints = 2,
}
