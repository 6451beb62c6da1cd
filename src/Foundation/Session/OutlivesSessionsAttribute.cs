namespace Pavuro.Foundation;

/// <summary>
/// On the few static things that may change and yet end with no session. All others the build refuses: what is kept for a session lies in
/// <see cref="SessionState"/> or with the game, a player or a scene.
/// </summary>
/// <param name="why">What makes it harmless for the next session.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event)]
public sealed class OutlivesSessionsAttribute(string why) : Attribute
{
    public string Why { get; } = why;
}
