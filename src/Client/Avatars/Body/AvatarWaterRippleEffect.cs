using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Avatars;

/// <summary>Shows splashes around an avatar, and air bubbles while it is completely under water.</summary>
public sealed class AvatarWaterRippleEffect : WaterSplashComponent
{
    /// <summary>Lifetime 1 second and a single speed, so that the bubbles can be made to end at the surface.</summary>
    public required ParticleSystem AirBubbles { get; set; }

    protected override void Update()
    {
        base.Update();
        float depth = QBGameControllerBase.WaterPlaneManager.OrNull() is { IsActive: true } water
            ? water.WaterLevel - Transform.Position.Y
            : 0;
        if (depth <= 0 || depth <= AvatarMotor.Height * Transform.Scale.Y)
        {
            if (AirBubbles.IsPlaying)
                AirBubbles.Stop();
            return;
        }
        AirBubbles.LifetimeFactor = (Transform.Position.Y + depth - AirBubbles.Transform.Position.Y) / AirBubbles.Speed.Max;
        if (!AirBubbles.IsPlaying)
            AirBubbles.Play();
    }
}
