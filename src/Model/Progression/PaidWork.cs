namespace Pavuro.Model;

/// <summary>What players make and others pay for.</summary>
public enum WorkType
{
    /// <summary>Its tiers and boosters.</summary>
    Game,
    Avatar,
    CubeModel,
}

/// <summary>What something that a player has made has brought him.</summary>
/// <param name="Name">How he calls it.</param>
/// <param name="Sales">How often it was paid for.</param>
/// <param name="Gold">His share.</param>
public sealed record PaidWork(WorkType Type, string Name, int Sales, int Gold);
