namespace Pavuro.Client.Avatar;

/// <summary>How the thumb of a player is understood.</summary>
public sealed class AvatarInputControllerAndroidSettings : Component
{
    /// <summary>From how well two directions agree to how strongly the one is drawn to the other.</summary>
    public required Curve DotEvaluator { get; set; }
}
