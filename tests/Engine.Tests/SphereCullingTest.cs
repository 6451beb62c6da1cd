/*
 * Checks which spheres SphereCulling considers visible, to which distance band it assigns them,
 * and which changes it reports. The constructor sets up a camera at the origin, looking along
 * positive Z, and collects the reports in a list. Tests write into the Spheres array, set Count to
 * the number in use, and then run Update or a whole frame, which updates as well.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public sealed class SphereCullingTest : EngineTest
{
    readonly SphereCulling culling;
    readonly List<SphereChange> changes = [];

    public SphereCullingTest()
    {
        var camera = SceneObject.Create("Camera").Add(new Camera { Far = 1000, Aspect = 16 / 9f });
        // Two distances make three bands: 0 below 10, 1 from 10 and 2 from 100.
        culling = new() { Camera = camera, Distances = [10, 100], Spheres = new Sphere[7] };
        culling.Changed += changes.Add;
    }

    public override void Dispose()
    {
        culling.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Sphere_AddedOrChanged_IsReportedOnce()
    {
        (culling.Spheres[0], culling.Spheres[1], culling.Spheres[2]) =
            (new(new(0, 0, 5), 1), new(new(0, 0, -50), 1), new(new(0, 0, 100), 1));
        culling.Count = 3;
        Loop.Frame(0.01f);
        // The values are index, visible now, visible before, band now and band before. A new
        // sphere counts as formerly invisible and in the last band. The third one is exactly 100
        // away and gets band 2, so distance is measured to the center and a limit belongs to the
        // farther band.
        Assert.Equal([new(0, true, false, 0, 2), new(1, false, false, 1, 2), new(2, true, false, 2, 2)], changes);

        changes.Clear();
        Loop.Frame(0.01f);
        Assert.Empty(changes);

        culling.Spheres[0].Center.Z = 50;
        culling.Spheres[1].Center = new(-60, 0, 50);
        culling.Spheres[2].Center.Z = -100;
        Loop.Frame(0.01f);
        // Sphere 1 moved too, but is about 78 away and still out of view, so it keeps band 1 and
        // isn't reported.
        Assert.Equal([new(0, true, true, 1, 0), new(2, false, true, 2, 2)], changes);
        // Partly visible counts as visible.
        culling.Spheres[1].Radius = 40;
        culling.Update();
        Assert.True(changes[^1].HasBecomeVisible && culling.IsVisible(1));
    }

    [Fact]
    public void Distance_TwoReferences_UsesShorterOne()
    {
        // One more than are processed together.
        for (int i = 0; i < 5; i++)
            culling.Spheres[i] = new(new(0, 0, i % 2 == 0 ? 300 : 50), 1);
        culling.Count = 5;
        (culling.SecondReference = SceneObject.Create("Work").Transform).Position = new(0, 0, 295);
        culling.Update();
        // Spheres with an even index are 300 from the camera but 5 from the second reference,
        // hence band 0. The others are 50 from the camera, hence band 1.
        Assert.Equal([0, 1, 0, 1, 0], changes.Select(change => change.Band));
        culling.SecondReference = null;
        culling.Update();
        // Without the second reference, the three far spheres fall back to band 2. The first five
        // reports are from the update before.
        Assert.Equal([2, 2, 2], changes.Skip(5).Select(change => change.Band));
    }

    [Fact]
    public void Sphere_OnlyShadowInView_IsVisible()
    {
        var sun = SceneObject.Create("Sun");
        sun.Add(new Light { Kind = LightKind.Directional });
        sun.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);
        // On the side from which the sun shines, on the other side, and too far away.
        (culling.Spheres[0], culling.Spheres[1], culling.Spheres[2]) =
            (new(new(-15, 0, 10), 1), new(new(15, 0, 10), 1), new(new(-40, 0, 10), 1));
        culling.Count = 3;
        culling.Update();
        Assert.Equal((true, false, false), (culling.IsVisible(0), culling.IsVisible(1), culling.IsVisible(2)));
        // A light without shadows no longer makes the sphere visible, and the next update has to
        // notice that.
        sun.Get<Light>()!.ShadowStrength = 0;
        culling.Update();
        Assert.False(culling.IsVisible(0));
    }

    [Fact]
    public void RemoveAt_LastSphereFillsGap_KeepsItsState()
    {
        for (int i = 0; i < 7; i++)
            culling.Spheres[i] = new(new(0, 0, i == 6 ? 50 : 5), 1);
        culling.Count = 7;
        culling.Update();
        culling.RemoveAt(1);
        // Sphere 6 moved into slot 1 and brought band 1 and its visibility along, without an
        // update in between.
        Assert.Equal((6, 1, true), (culling.Count, culling.GetBand(1), culling.IsVisible(1)));

        changes.Clear();
        culling.Count = 7;
        // Slot 6 held a visible sphere before, but on reuse it has to start as invisible, or the
        // update wouldn't report it as new.
        Assert.False(culling.IsVisible(6));
        culling.Update();
        Assert.Equal(6, Assert.Single(changes).Index);

        // If a handler removes its sphere, no other is skipped.
        culling.Spheres.AsSpan().Fill(new(new(0, 0, 200), 1));
        int told = 0;
        culling.Changed += change =>
        {
            told++;
            culling.RemoveAt(change.Index);
        };
        culling.Update();
        // Removal puts the last sphere into the slot just handled. All seven are still told, so
        // that slot must not be passed over.
        Assert.Equal((7, 0), (told, culling.Count));
    }
}
