namespace Pavuro.Foundation;

/// <summary>
/// Marks mutable static members that aren't reset when a session ends. The build rejects all others: state of a session belongs to
/// <see cref="SessionState"/>, the game, a player or a scene.
/// </summary>
/// <param name="why">The reason why it doesn't affect the next session.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event)]
public sealed class OutlivesSessionsAttribute(string why) : Attribute
{
    public string Why { get; } = why;
}
