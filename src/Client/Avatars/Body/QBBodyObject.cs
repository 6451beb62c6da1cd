/*
 * Holds the components of a body's template, which QBBody exposes through its own properties, and
 * on creation subscribes the accessories to the animation, so that OnMovement runs with each
 * OnAnimationSeen.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

public sealed class QBBodyObject : ObjectTemplate
{
    public required BoneAnimation BoneAnimation { get; set; }

    public required AvatarBlobShadowController AvatarBlobShadowController { get; set; }

    public required AvatarBlinker AvatarBlinker { get; set; }

    public required BodyData BodyData { get; set; }

    public required BodyAccessories Accessories { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        BoneAnimation.OnAnimationSeen += Accessories.OnMovement;
    }
}
