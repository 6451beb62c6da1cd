namespace Pavuro.Client.Avatars;

/// <summary>Settings for the touch-screen stick.</summary>
public sealed class AvatarInputControllerAndroidSettings : Component
{
    /// <summary>Maps how closely two directions match (their dot product) to how strongly the input is adjusted.</summary>
    public required Curve DotEvaluator { get; set; }
}
