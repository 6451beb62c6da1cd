using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Avatar;

/// <summary>What the water does about an avatar: it splashes, and his breath rises through it while he is wholly below.</summary>
public sealed class AvatarWaterRippleEffect : WaterSplashComponent
{
    /// <summary>Of one second, at a single speed, so that they can be made to end at the surface.</summary>
    public required ParticleSystem AirBubbles { get; set; }

    protected override void Update()
    {
        base.Update();
        float depth = QBGameControllerBase.WaterPlaneManager.OrNone() is { IsActive: true } water
            ? water.WaterLevel - Transform.Position.Y
            : 0;
        if (depth <= 0 || depth <= AvatarMotor.Height * Transform.Scale.Y)
        {
            if (AirBubbles.IsPlaying)
                AirBubbles.Stop();
            return;
        }
        AirBubbles.LifetimeFactor = (Transform.Position.Y + depth - AirBubbles.Transform.Position.Y) / AirBubbles.Speed.Most;
        if (!AirBubbles.IsPlaying)
            AirBubbles.Play();
    }
}
