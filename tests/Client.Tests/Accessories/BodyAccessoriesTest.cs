/*
 * Puts accessories on a bare body with a head and a torso, and checks what gets attached. Wear
 * names the accessories, AccessoryLoader.Add delivers the look for a path, and Attached shows the
 * result once both have happened, in either order. Loop.Frame moves time on by hand, so animations
 * and destruction advance with the frames a test asks for.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Accessories;

public sealed class BodyAccessoriesTest : IDisposable
{
    static readonly AccessoryLook cube = new() { Shape = "Red 2x4" };

    readonly BodyAccessories body;

    public BodyAccessoriesTest()
    {
        SceneObject.Create("Materials").Add(new MaterialLoader());
        var (head, torso) = (SceneObject.Create("Head"), SceneObject.Create("Torso"));
        body = SceneObject.Create("Body").Add(new BodyAccessories { Head = head, Torso = torso });
    }

    /// <summary>
    /// Scenes and session state outlive the instance, so what a test leaves there is cleared before
    /// the next one.
    /// </summary>
    public void Dispose()
    {
        Scenes.Clear();
        SessionState.End();
    }

    [Fact]
    public void Accessory_LoadedLate_IsAttachedOnlyIfStillWorn()
    {
        // Nothing is loaded yet. The second call replaces the whole set, so "old" and "pack" are
        // no longer wanted when their looks arrive.
        body.Wear([Hat("old"), new(3, AccessorySlotType.Back, 0, 1, "pack")]);
        body.Wear([Hat("new") with { Offset = 0.1f, Scale = 1.5f }]);
        foreach (string path in (string[])["old", "pack", "new"])
            AccessoryLoader.Add(path, cube);
        var hat = Assert.Single(body.Attached).Value;
        Assert.Equal("new", hat.Path);
        // The slot lies at (0, 0.6, 0.05), and the offset raises the hat. HatHeight is the offset
        // plus 0.15 per unit of scale: 0.1 + 0.225 = 0.325.
        Assert.Equal((new(0, 0.6f + 0.1f, 0.05f), 1.5f), (hat.Transform.LocalPosition, hat.Transform.LocalScale.X));
        Assert.Equal(0.1f + 0.15f * 1.5f, body.HatHeight, 0.001f);

        // If the same accessory is set again, it is only moved.
        body.Wear([Hat("new")]);
        Assert.Same(hat, body.Attached[AccessorySlotType.Head]);
        Assert.Equal(1, hat.Transform.LocalScale.X);
        body.Wear([]);
        // The hat is switched off at once but destroyed with the next frame. After that the
        // comparison with null is true, although the variable still holds the object.
        Assert.False(hat.Object.IsActive);
        Loop.Frame(0.02f);
        Assert.True(hat == null && body.Attached.Count == 0);
    }

    [Fact]
    public void Accessory_LoadedForHiddenBody_IsHidden()
    {
        body.IsVisible = false;
        body.Wear([Hat("hat")]);
        AccessoryLoader.Add("hat", cube);
        var shown = body.Attached[AccessorySlotType.Head].Object.GetBelow<MeshRenderer>()!;
        Assert.False(shown.Enabled);
        body.IsVisible = body.IsShadow = true;
        Assert.Equal((true, ShadowMode.ShadowOnly), (shown.Enabled, shown.Shadows));
        body.IsShadow = false;
        Assert.Equal(ShadowMode.CastAndReceive, shown.Shadows);
    }

    [Fact]
    public void AccessoryAnimation_BodyRepeatsMovements_IsRepeated()
    {
        var jump = new AccessoryAnimation("Jump", 0.5f, new AccessoryTrack("Lid", "Pitch", 0, 0, 0.5f, 50)) { Loops = false,
            Then = "Idle" };
        AccessoryLoader.Add("chest", new() { Shape = "Red 2x4", Parts = [new("Lid", "Red 2x1")], Motions = [jump] });
        foreach (bool repeats in (bool[])[false, true])
        {
            body.Repeats = repeats;
            body.Wear([Hat("chest")]);
            Loop.Frame(0.02f);
            body.OnMovement("Idle");
            body.OnMovement("Jump");
            // 60 frames are 1.2 seconds, well past the last key at 0.5, so Jump is still playing
            // only if it is repeated instead of giving way to Idle.
            for (int i = 0; i < 60; i++)
                Loop.Frame(0.02f);
            Assert.Equal(repeats, body.Attached[AccessorySlotType.Head].Get<AnimationPlayer>()!.IsPlayingClip("Jump"));
        }
    }

    [Fact]
    public void Accessory_RayBetweenCubes_IsNotHit()
    {
        // Two towers with a gap between them, 10 cm above the slot.
        AccessoryLoader.Add("towers", new() { Shape = "Red 2x8x2 y0 x±4" });
        body.Wear([Hat("towers") with { Offset = 0.1f, Scale = 2 }]);
        var hat = body.Attached[AccessorySlotType.Head];
        // The rays start at z -5, so a distance of 4.95 is a hit at z -0.05, just in front of the
        // slot at 0.05.
        Assert.Equal(4.95f, DistanceAt(0.4f)!.Value, 0.001f);
        Assert.Equal(4.95f, DistanceAt(-0.4f)!.Value, 0.001f);
        Assert.Null(DistanceAt(0));
        // IsNear is the coarser test: the ray through the gap is near, the one at 0.6 is not.
        Assert.True(hat.IsNear(RayAt(0)) && !hat.IsNear(RayAt(0.6f)));

        Ray RayAt(float x) => new(new(x, 1, -5), Vector3.UnitZ);

        float? DistanceAt(float x) => hat.DistanceTo(RayAt(x));
    }

    [Fact]
    public void AccessoryPath_OutsideBundles_IsRejected()
    {
        // The paths climb out of a folder, name a host, carry a query or are empty; none may leave
        // an entry.
        foreach (string path in (string[])["../secret", "http://elsewhere/hat", "hat?x=1", ""])
            body.Wear([Hat(path)]);
        Assert.Empty(body.Attached);
    }

    static WornAccessory Hat(string path) => new(1, AccessorySlotType.Head, 0, 1, path);
}
