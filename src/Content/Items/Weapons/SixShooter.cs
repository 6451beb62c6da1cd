/*
 * Builds the revolver and its bullet. Both the parts and the bullet come from internal static
 * methods, so that other content can use the same shapes, while Gear and Hold use them here.
 */
using Pavuro.Client.Items;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>A revolver of steel and gold.</summary>
sealed class SixShooter : ItemTemplate
{
    protected override Gear Gear { get; } = new(new(0, 0.14f, 0.56f), Revolver());

    internal static Part[] Revolver() =>
    [
        Form.Box(Paint.Wood, 0.1f, 0.27f, 0.13f, 0.04f).Turn(pitch: 24).At(0, -0.06f, -0.05f),
        Form.Box(Paint.Steel, 0.1f, 0.16f, 0.26f, 0.03f).At(0, 0.11f, 0.07f),
        Barrel(Paint.Slate, 0.09f, 0.17f).At(0, 0.13f, 0.1f),
        Barrel(Paint.Steel, 0.045f, 0.34f).At(0, 0.16f, 0.35f),
        Form.Box(Paint.Gold, 0.03f, 0.06f, 0.04f).At(0, 0.22f, 0.49f),
        Form.Box(Paint.Gold, 0.04f, 0.1f, 0.05f).Turn(pitch: -30).At(0, 0.22f, -0.07f),
    ];

    /// <summary>
    /// A tube stands along the y axis. The pitch of -90 lays it along z, the way the barrel points.
    /// </summary>
    internal static Bullet Bullet() =>
        Projectiles.Bullet("#FFD890", Form.Tube(Paint.Gold, 0.03f, 0.14f, 0.012f).Turn(pitch: -90).Glowing(0.4f));

    protected override PickupItem Hold() =>
        Gun(new PickupItemSixShooter { RecoilImpulse = 160, Sparks = PoolEnums.StrongBulletSparks, Ammunition = Keep(24, Bullet()) },
            "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f);
}
