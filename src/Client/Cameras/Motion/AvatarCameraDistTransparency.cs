namespace Pavuro.Client.Cameras;

/// <summary>Lets the avatar fade as its camera comes close.</summary>
public sealed class AvatarCameraDistTransparency(Vector3 camMoveTowardsOffset, float fadeStartDistance, float fadeEndDistance)
{
    const float MininumDistanceRequired = 0.01f, OrdinaryShare = 0.9f;

    float prevDist = -1, offsetScale = 1;

    // What counts once the avatar has got a size.

    public float FadeStartBase { get; set; } = 4;

    public float FadeEndBase { get; set; } = 2;

    /// <summary>Where the camera ordinarily stands: from there the avatar is seen whole, however near a world's builder wants it.</summary>
    public float OrdinaryDistance { get; set; } = float.PositiveInfinity;

    /// <summary>How much of the avatar is still seen from right before it.</summary>
    public float Least { get; set; }

    public void SetScaleFadeDistance(float scale) =>
        (offsetScale, fadeStartDistance, fadeEndDistance) = (scale, FadeStartBase * scale, FadeEndBase * scale);

    /// <summary>Others may have changed how the avatar looks.</summary>
    public void Restart() => prevDist = -1;

    public void Update(IFollowedAvatar avatarLocal)
    {
        var ghost = avatarLocal.GhostOpacity;
        if (avatarLocal.IsHidden && ghost is null)
            return;
        float distance = Vector3.Distance(avatarLocal.BodyPosition + camMoveTowardsOffset * offsetScale,
            MainCameraManager.Instance.ProtectedTransform.Position);
        if (MathF.Abs(distance - prevDist) <= MininumDistanceRequired)
            return;
        prevDist = distance;
        float start = MathF.Min(fadeStartDistance, OrdinaryDistance * OrdinaryShare);
        float covered = distance >= start ? 0 : 1 - Numbers.InverseLerp(fadeEndDistance, start, distance);
        avatarLocal.SetTransparency((ghost ?? 1) * (1 - (1 - Least) * covered));
    }
}
