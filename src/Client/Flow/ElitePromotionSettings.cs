namespace Pavuro.Client.Flow;

/// <summary>Invites players to subscribe.</summary>
/// <param name="Interval">In seconds.</param>
public sealed record ElitePromotionSettings(bool Enabled, int Interval);
