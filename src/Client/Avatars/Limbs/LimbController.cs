namespace Pavuro.Client.Avatars;

/// <summary>
/// Rotates a bone toward where the avatar looks or points, after the animation has posed it. The rotation is eased in and out while the
/// body continues its animation.
/// </summary>
public sealed class LimbController
{
    /// <summary>Fraction of the rotation per second. Reaches the target after 1/5 second.</summary>
    public const float UsualSpeed = 5;

    readonly Transform avatar;
    readonly Limb limb;
    readonly Transform bone;
    readonly HashSet<string> blendAnimations;
    Vector2 target, from, angles;
    float progress = 1, duration, weight, blend;
    bool shouldRotate;
    string currentAnimation = "";

    /// <param name="avatar">Defines the forward and sideways directions.</param>
    public LimbController(Transform avatar, Limb limb, Transform bone)
    {
        (this.avatar, this.limb, this.bone) = (avatar, limb, bone);
        blendAnimations = [.. limb.BlendAnimations];
    }

    /// <summary>Fraction of the rotation per second.</summary>
    public float InterpolationSpeed { get; set; } = UsualSpeed;

    /// <summary>Whether an emote controls the limb, which overrides looking and pointing.</summary>
    public bool IsEventControllingLimb { get; set; }

    /// <summary>Whether the limb holds an item, which overrides all animations and emotes.</summary>
    public bool IsHolding { get; set; }

    /// <summary>The current animation of the body.</summary>
    public string CurrentAnimation { set => currentAnimation = value; }

    /// <summary>Requested rotation in degrees to the right and down.</summary>
    public (float Yaw, float Pitch) Target => (target.X, target.Y);

    /// <param name="seconds">Seconds until the limb is released; 0 for never.</param>
    public void TrySetNewRotation(float yaw, float pitch, float seconds = 0)
    {
        if (!IsEventControllingLimb)
            SetNewRotation(yaw, pitch, seconds);
    }

    public void SetNewRotation(float yaw, float pitch, float seconds = 0)
    {
        (from, target, progress, duration, shouldRotate) = (angles, new(yaw, pitch), 0, seconds, true);
    }

    public void StopRotating()
    {
        if (!IsEventControllingLimb)
            shouldRotate = false;
    }

    /// <summary>Call this when the body was rotated abruptly, so that the limb follows immediately.</summary>
    public void FinishInterpolation() => progress = 1;

    /// <summary>During this animation, the limb rotates relative to its animated pose instead of straight ahead.</summary>
    public void StartBlendingWithAnimation(string animation) => blendAnimations.Add(animation);

    public void StopBlendingWithAnimation(string animation) => blendAnimations.Remove(animation);

    public void UpdateRotation(float seconds)
    {
        if (duration > 0 && (duration -= seconds) <= 0)
            shouldRotate = false;
        float step = seconds * InterpolationSpeed;
        bool follows = shouldRotate && (IsHolding || !limb.CancelAnimations.Contains(currentAnimation));
        weight = Numbers.MoveTowards(weight, follows ? 1 : 0, step);
        blend = Numbers.MoveTowards(blend,
            limb.IsMoved || blendAnimations.Contains(currentAnimation) && !IsEventControllingLimb ? 1 : 0, step);
        if (weight == 0)
        {
            angles = default;
            return;
        }
        progress = MathF.Min(1, progress + step);
        angles = Vector2.Lerp(from, Vector2.Clamp(target, -limb.Max, limb.Max), progress);

        var moved = bone.Rotation;
        var ahead = avatar.Rotation;
        var turn = ahead * Rotations.FromAngles(angles.Y, angles.X, 0);
        var rest = blend == 0 ? limb.Ahead : Quaternion.Slerp(limb.Ahead, Quaternion.Inverse(ahead) * moved, blend);
        bone.Rotation = weight == 1 ? turn * rest : Quaternion.Slerp(moved, turn * rest, weight);
    }
}

/// <summary>The limits and animation settings of a limb.</summary>
/// <param name="MaxYaw">Degrees to each side.</param>
/// <param name="MaxPitch">Degrees up and down.</param>
/// <param name="Ahead">Rotation of the bone when it looks or points straight ahead.</param>
/// <param name="IsMoved">Whether the limb always rotates relative to its animated pose.</param>
/// <param name="CancelAnimations">Animations that override the limb's rotation.</param>
/// <param name="BlendAnimations">Animations during which the limb rotates relative to its animated pose.</param>
public sealed record Limb(BodyData.PartIndex Part, float MaxYaw, float MaxPitch, Quaternion Ahead, bool IsMoved, string[] CancelAnimations,
    string[] BlendAnimations)
{
    public Vector2 Max { get; } = new(MaxYaw, MaxPitch);
}
