using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>What the template of other players' avatars brings along. Whom the view enters lets it through: nobody sees his insides.</summary>
public sealed class AvatarRemote : Avatar
{
    /// <summary>Metres from the view to the middle of the body. In between it fades.</summary>
    const float Gone = 0.45f, Whole = 0.8f;

    /// <summary>From the feet to the neck.</summary>
    const float Neck = 1.5f;

    float seen = 1;

    protected override void LateUpdate()
    {
        if (MainCameraManager.Instance.OrNone() is not { } view)
            return;
        var way = view.Transform.Position - Transform.Position;
        float size = Transform.Scale.Y;
        way.Y -= Math.Clamp(way.Y, 0, Neck * size);
        float now = Numbers.InverseLerp(Gone * size, Whole * size, way.Length());
        if (now != seen)
            SetTransparency(seen = now);
    }
}
