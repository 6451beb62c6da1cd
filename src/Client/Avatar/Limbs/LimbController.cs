namespace Pavuro.Client.Avatar;

/// <summary>
/// Turns one bone towards where its owner looks or points, after the movement has posed it. It eases there and back again; meanwhile
/// the body goes on moving below it.
/// </summary>
public sealed class LimbController
{
    /// <summary>Of the way to a target, a second: asked once, it is there after a fifth.</summary>
    public const float UsualSpeed = 5;

    readonly Transform avatar;
    readonly Limb limb;
    readonly Transform bone;
    readonly HashSet<string> blendAnimations;
    Vector2 target, from, angles;
    float progress = 1, duration, weight, blend;
    bool shouldRotate;
    string currentAnimation = "";

    /// <param name="avatar">What forwards and sideways mean.</param>
    public LimbController(Transform avatar, Limb limb, Transform bone)
    {
        (this.avatar, this.limb, this.bone) = (avatar, limb, bone);
        blendAnimations = [.. limb.BlendAnimations];
    }

    /// <summary>Of the way to a target, a second.</summary>
    public float InterpolationSpeed { get; set; } = UsualSpeed;

    /// <summary>An emote has it: what the look and the pointing want doesn't count.</summary>
    public bool IsEventControllingLimb { get; set; }

    /// <summary>It stays up during all movements.</summary>
    public bool IsHolding { get; set; }

    /// <summary>What the body does.</summary>
    public string CurrentAnimation { set => currentAnimation = value; }

    /// <summary>Degrees to the right and down, as asked for.</summary>
    public (float Yaw, float Pitch) Target => (target.X, target.Y);

    /// <param name="seconds">Until it lets go by itself; 0 for never.</param>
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

    /// <summary>The body has turned at once, and the limb with it.</summary>
    public void FinishInterpolation() => progress = 1;

    /// <summary>During that movement it turns from where the movement has it, and not from straight ahead.</summary>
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
        angles = Vector2.Lerp(from, Vector2.Clamp(target, -limb.Most, limb.Most), progress);

        var moved = bone.Rotation;
        var ahead = avatar.Rotation;
        var turn = ahead * Rotations.FromAngles(angles.Y, angles.X, 0);
        var rest = blend == 0 ? limb.Ahead : Quaternion.Slerp(limb.Ahead, Quaternion.Inverse(ahead) * moved, blend);
        bone.Rotation = weight == 1 ? turn * rest : Quaternion.Slerp(moved, turn * rest, weight);
    }
}

/// <summary>How a limb can turn.</summary>
/// <param name="MaxYaw">Degrees to each side.</param>
/// <param name="MaxPitch">Degrees up and down.</param>
/// <param name="Ahead">How its bone lies when it looks or points straight forwards.</param>
/// <param name="IsMoved">It always turns from where the movement has it.</param>
/// <param name="CancelAnimations">During these movements nothing else moves it.</param>
/// <param name="BlendAnimations">During these it turns from where they have it.</param>
public sealed record Limb(BodyData.PartIndex Part, float MaxYaw, float MaxPitch, Quaternion Ahead, bool IsMoved, string[] CancelAnimations,
    string[] BlendAnimations)
{
    public Vector2 Most { get; } = new(MaxYaw, MaxPitch);
}
