using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>The limbs of a body that can be rotated independently of its animation.</summary>
public sealed class LimbRotator
{
    /// <summary>Ordered from the torso outwards.</summary>
    static readonly Limb[] limbs =
    [
        // Swimming bodies are horizontal.
        new(BodyData.PartIndex.Torso, 90, 20, Quaternion.Identity, IsMoved: true, ["Dead", "Swim"], []),
        new(BodyData.PartIndex.Head, 89, 45, Quaternion.Identity, IsMoved: false, ["Dead"], ["Swim"]),
        new(BodyData.PartIndex.RArm, 90, 45, Rotations.Look(Vector3.UnitY, Vector3.UnitX), IsMoved: false, ["Dead", "Jump"], []),
        new(BodyData.PartIndex.LArm, 90, 45, Rotations.Look(Vector3.UnitY, -Vector3.UnitX), IsMoved: false, ["Dead", "Jump"], []),
    ];

    readonly LimbController[] controllers;

    public LimbRotator(Transform avatar, QBBodyObject body)
    {
        controllers = Array.ConvertAll(limbs, limb => new LimbController(avatar, limb, body.BodyData.GetPartBone(limb.Part)));
        body.BoneAnimation.OnAnimationChange += OnAnimationChange;
    }

    /// <summary>If false, the body only plays its animation.</summary>
    public bool IsActive { get; set; } = true;

    public LimbController Torso => controllers[0];

    public LimbController Head => controllers[1];

    public LimbController RightArm => controllers[2];

    public LimbController LeftArm => controllers[3];

    public void FinishInterpolation()
    {
        foreach (var controller in controllers)
            controller.FinishInterpolation();
    }

    /// <summary>Call this after the animation has posed the bones.</summary>
    public void UpdateLimbs(float seconds)
    {
        if (!IsActive || MainCameraManager.Instance.OrNull() is { BlueModeEnabled: true })
            return;
        foreach (var controller in controllers)
            controller.UpdateRotation(seconds);
    }

    void OnAnimationChange(string animation)
    {
        foreach (var controller in controllers)
            controller.CurrentAnimation = animation;
    }
}
