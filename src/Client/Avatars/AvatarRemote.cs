using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The avatar component of other players. Fades the avatar out when the camera enters it, so that its inside is never visible.
/// </summary>
public sealed class AvatarRemote : Avatar
{
    /// <summary>Distances in meters between the camera and the center of the body, at which it is invisible and fully visible.</summary>
    const float Gone = 0.45f, Whole = 0.8f;

    /// <summary>Height of the neck above the feet.</summary>
    const float Neck = 1.5f;

    float seen = 1;

    protected override void LateUpdate()
    {
        if (MainCameraManager.Instance.OrNull() is not { } view)
            return;
        var way = view.Transform.Position - Transform.Position;
        float size = Transform.Scale.Y;
        way.Y -= Math.Clamp(way.Y, 0, Neck * size);
        float now = Numbers.InverseLerp(Gone * size, Whole * size, way.Length());
        if (now != seen)
            SetTransparency(seen = now);
    }
}
