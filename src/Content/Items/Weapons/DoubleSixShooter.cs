/*
 * Builds a pair of revolvers. Gear joins both, side by side, for the pickup; Hold lets Gun set up
 * the right one and then adds model, flash, muzzle point and recoil for the left.
 */
using Pavuro.Client.Items;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>A revolver in each hand.</summary>
sealed class DoubleSixShooter : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.14f, 0.56f), [.. SixShooter.Revolver().Select(part => part.At(-0.24f, 0)),
            .. SixShooter.Revolver().Select(part => part.At(0.24f, 0))]);

    protected override PickupItem Hold()
    {
        var item = new PickupItemDoubleSixShooter { RecoilImpulse = 120, Sparks = PoolEnums.StrongBulletSparks,
            Ammunition = Keep(24, SixShooter.Bullet()) };
        Gun(item, "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f, pitch: 1.25f);
        // The center is at the right shoulder, x 0.36, so -0.72 leads to the left one at -0.36.
        var (center, one, left) = (item.Center!.Object, MeshBuilder.Join(SixShooter.Revolver()), -2 * shoulder.X);
        // Gun has put the joined pair here; one hand gets a single revolver.
        center.Find("Model")!.Get<MeshFilter>()!.Mesh = one;
        item.MuzzleFlash2 = Flash("#FFD890");
        item.MuzzleFlash2.Transform.LocalPosition = Gear.Muzzle;
        item.MuzzlePoint2 = new SceneObject("MuzzlePoint2") { Transform = { LocalPosition =
            item.MuzzlePoint!.LocalPosition + new Vector3(left, 0, 0) } }.Transform;
        var other = MeshBuilder.Object("Model2", one).At(left, 0, Arm);
        other.Children.Add(item.MuzzleFlash2.Object);
        center.Holding(other, item.MuzzlePoint2.Object);
        item.Grips = [item.Grips[0], other.Transform];
        // The name must match the second model's, as the clip finds its target by it.
        item.Recoil2 = center.Add(Kick("Model2", 34, 0.08f, 0.35f));
        return item;
    }
}
