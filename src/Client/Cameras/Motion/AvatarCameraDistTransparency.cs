namespace Pavuro.Client.Cameras;

/// <summary>Fades the avatar out as its camera comes close.</summary>
/// <param name="head">Relative to an avatar of normal size.</param>
public sealed class AvatarCameraDistTransparency(Vector3 head, float fadeStartDistance, float fadeEndDistance)
{
    const float MinDistanceChange = 0.01f, OrdinaryShare = 0.9f;

    float prevDist = -1;

    // Distances for an avatar of normal size.

    public float FadeStartBase { get; set; } = 4;

    public float FadeEndBase { get; set; } = 2;

    /// <summary>
    /// Normal distance of the camera. At this distance the avatar is fully visible, however small the world's builder has set it.
    /// </summary>
    public float OrdinaryDistance { get; set; } = float.PositiveInfinity;

    /// <summary>Opacity of the avatar when the camera is right in front of it.</summary>
    public float MinOpacity { get; set; }

    public void SetScaleFadeDistance(float scale) =>
        (fadeStartDistance, fadeEndDistance) = (FadeStartBase * scale, FadeEndBase * scale);

    /// <summary>Sets the transparency again in the next update, because other code may have changed it.</summary>
    public void Restart() => prevDist = -1;

    public void Update(IFollowedAvatar avatarLocal)
    {
        var ghost = avatarLocal.GhostOpacity;
        if (avatarLocal.IsHidden && ghost is null)
            return;
        // The avatar shrinks and grows more slowly than the distances.
        float distance = Vector3.Distance(avatarLocal.BodyPosition + head * avatarLocal.Transform.Scale,
            MainCameraManager.Instance.ProtectedTransform.Position);
        if (MathF.Abs(distance - prevDist) <= MinDistanceChange)
            return;
        prevDist = distance;
        float start = MathF.Min(fadeStartDistance, OrdinaryDistance * OrdinaryShare);
        float covered = distance >= start ? 0 : 1 - Numbers.InverseLerp(fadeEndDistance, start, distance);
        avatarLocal.SetTransparency((ghost ?? 1) * (1 - (1 - MinOpacity) * covered));
    }
}
