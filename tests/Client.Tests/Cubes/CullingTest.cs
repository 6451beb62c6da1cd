/*
 * Checks when the culling code reports objects as visible or hidden: by distance and size, by
 * camera direction, and as objects come and go. The tests place objects on the Z axis of a camera
 * that looks along positive Z, then run Loop.Frame, after which the callbacks have reported. The
 * culling state is static and outlives a test, so both the constructor and Dispose end the
 * session.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Tests which objects are notified that they are visible.</summary>
public sealed class CullingTest : CubeTest
{
    readonly SceneObject eye = SceneObject.Create("Eye");
    readonly Camera camera;

    public CullingTest()
    {
        // An earlier session may have left subscribers.
        SessionState.End();
        camera = eye.Add(new Camera { Aspect = 1 });
        CullingApiWrapper.Init(2, camera, 2.5f);
    }

    public override void Dispose()
    {
        SessionState.End();
        eye.Destroy();
        Loop.Frame(0);
        base.Dispose();
    }

    [Theory]
    [InlineData(0.05f, 2.5f)]
    [InlineData(0.5f, 25)]
    [InlineData(2, 75)]
    [InlineData(5, 150)]
    [InlineData(10, 300)]
    [InlineData(20, 600)]
    // Here the camera's view distance is the limit.
    [InlineData(30, 680)]
    public void CullingDistance_LargerObject_IsFarther(float radius, float distance)
    {
        bool? isShown = null;
        // The callback reads this variable, so it must not run before the constructor returns. The
        // first report comes with Loop.Frame.
        CullingSubscriberBase thing = null!;
        thing = new(radius, new(0, 0, distance * 0.99f), change => isShown = CullingApiWrapper.Visible(change, thing.DistanceBandIndex));
        Loop.Frame(0.01f);
        Assert.True(isShown);

        thing.Position = new(0, 0, distance * 1.01f);
        Loop.Frame(0.01f);
        Assert.False(isShown);

        // Behind the camera but within the distance, so direction alone hides it: for radius 10
        // the center is at -290 and the limit is 300.
        thing.Position = new(0, 0, -distance * 0.9f - radius * 2);
        CullingApiWrapper.SetDistanceReferencePoint(eye.Transform);
        Loop.Frame(0.01f);
        Assert.False(isShown);
        thing.Destroy();
        // This sets the limit for radius 30, as a sphere drops out once its nearest point passes
        // Far. At 0.99 of 680 that point is at 643.2, at 1.01 it is at 656.8.
        Assert.Equal(655.2f, camera.Far, 0.01f);
    }

    [Fact]
    public void CulledObject_GrowsInPlace_BecomesVisible()
    {
        var seen = new List<bool>();
        CullingSubscriberBase thing = null!;
        thing = new(0.5f, new(0, 0, 50), change => seen.Add(CullingApiWrapper.Visible(change, thing.DistanceBandIndex)));
        Loop.Frame(0.01f);
        // At 50 the object is beyond the 25 allowed for radius 0.5, but within the 75 for radius
        // 2. Growing once more keeps it visible, so no third report follows.
        thing.Setup(2, thing.Position);
        Loop.Frame(0.01f);
        thing.Setup(2.5f, thing.Position);
        Loop.Frame(0.01f);
        Assert.Equal([false, true], seen);
        thing.Destroy();
    }

    [Fact]
    public void Culling_OtherCameraRenders_UsesItsView()
    {
        var seen = new List<bool>();
        var thing = new CullingSubscriberBase(0.5f, new(0, 0, -10), change => seen.Add(change.IsVisible));
        Loop.Frame(0.01f);
        // Not enabled, so it takes part only through RenderNow. From -20 it sees the object at
        // -10, which is behind the main camera.
        var photographer = SceneObject.Create("Photographer").Add(new Camera { Aspect = 1, Enabled = false });
        photographer.Transform.Position = new(0, 0, -20);
        CullingApiWrapper.RenderNow(photographer);
        photographer.Object.Destroy();
        // No frame runs after RenderNow, yet the object is hidden again: the main camera's view is
        // back at once.
        Assert.Equal([false, true, false], seen);
        Assert.Same(camera, CullingApiWrapper.TargetCamera);
        thing.Destroy();
    }

    [Fact]
    public void CullingSpheres_ObjectsAddedAndRemoved_StayWithTheirObject()
    {
        // A fixed seed repeats the same sequence. About two of five steps remove a random object,
        // so the number grows while gaps appear anywhere.
        var random = new Random(1);
        var shown = new Dictionary<int, bool>();
        var things = new Dictionary<int, CullingSubscriberBase>();
        for (int i = 0; i < 3000; i++)
        {
            if (things.Count > 0 && random.Next(5) < 2)
            {
                int gone = things.Keys.ElementAt(random.Next(things.Count));
                things[gone].Destroy();
                things.Remove(gone);
            }
            else
            {
                // The callback needs its own copy, as the loop variable is shared by all passes.
                int id = i;
                bool isBefore = random.Next(2) == 0;
                things.Add(id, new(0.5f, new(0, 0, isBefore ? 10 : -10), change => shown[id] = CullingApiWrapper.Visible(change, 1)));
            }
            if (i % 500 == 0)
                Loop.Frame(0.01f);
        }
        Loop.Frame(0.01f);

        Assert.Equal(things.Count, CullingApiWrapper.NumBoundSpheres);
        foreach (var (id, thing) in things)
        {
            Assert.Equal(thing.Position.Z > 0, shown[id]);
            thing.Destroy();
        }
        Assert.Empty(Problems);
        // A second Destroy logs a problem and does not throw.
        things[things.Keys.First()].Destroy();
        Assert.Equal(["Trying to unsubscribe object with no index"], Problems);
    }

    [Fact]
    public void MovingObject_OutOfView_IsDisabled()
    {
        var thing = SceneObject.Create("Walker");
        var culling = new DynamicCullingHandler(3.5f);
        culling.ActivateCulling(thing);
        foreach (float place in (float[])[100, -100, 149, 151, 20])
        {
            thing.Transform.Position = new(0, 0, place);
            // The handler has to pass on the new place before the frame decides. It must follow
            // the object even while that is inactive, or 149 and 20 would not enable it again.
            UpdateController.Update();
            Loop.Frame(0.01f);
            Assert.Equal(place is > 0 and < 150, thing.ActiveSelf);
        }
        culling.DeActivateCulling();
        Assert.Equal(0, CullingApiWrapper.NumBoundSpheres);
        thing.Destroy();
    }
}
