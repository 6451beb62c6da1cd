/*
 * Holds the components of a body and, on creation, lets its accessories follow the movements that
 * its animation reports.
 */
using Pavuro.Client.Cosmetics;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The parts of a body.</summary>
public sealed class QBBodyObject : ObjectTemplate
{
    public BoneAnimation BoneAnimation { get; set; } = null!;

    public AvatarBlobShadowController AvatarBlobShadowController { get; set; } = null!;

    public AvatarBlinker AvatarBlinker { get; set; } = null!;

    public BodyData BodyData { get; set; } = null!;

    public BodyAccessories Accessories { get; set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both must be assigned before creation, or this fails on null.
        BoneAnimation.OnAnimationSeen += Accessories.OnMovement;
    }
}
