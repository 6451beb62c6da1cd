/*
 * Tests uploads through DataUploadManager and pictures from ScreenShotGenerator. For uploads the
 * tests play the server: each call of OnUploadBytes is a response, with 0 accepting a part and -1
 * rejecting the upload. Uploads run one after another, so a later one waits until the earlier one
 * is finished, rejected or timed out.
 */
using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class UploadsTest : FoundationFixture
{
    /// <summary>
    /// Empty data still takes one part and one response, so its callback runs like any other.
    /// </summary>
    [Theory]
    [InlineData(12001, 3)]
    [InlineData(5000, 1)]
    [InlineData(0, 1)]
    public void Upload_LargeData_IsSentInParts(int size, int pieces)
    {
        int done = 0, next = 0;
        DataUploadManager.UploadData(new byte[size], () => done++);
        // Waits until the first one has finished.
        DataUploadManager.UploadData([1], () => next++);
        for (int i = 0; i < pieces; i++)
        {
            // The callback must wait for the response to the last part, so it is checked before
            // each response.
            Assert.Equal(0, done);
            DataUploadManager.OnUploadBytes(0);
        }
        Assert.Equal((1, 0), (done, next));
        // Two responses follow for a single byte, and still each callback has run just once.
        DataUploadManager.OnUploadBytes(0);
        DataUploadManager.OnUploadBytes(0);
        Assert.Equal((1, 1), (done, next));
    }

    [Fact]
    public void Upload_PreviousFailedOrTimedOut_IsAccepted()
    {
        DataUploadManager.UploadData(new byte[9000], () => Assert.Fail("It was rejected."));
        DataUploadManager.OnUploadBytes(-1);
        DataUploadManager.UploadData(new byte[10], () => Assert.Fail("There was no response."));
        int done = 0;
        DataUploadManager.UploadData(new byte[10], () => done++);
        // Lets the unanswered upload time out, which makes room for the one waiting behind it.
        Advance(31);
        DataUploadManager.UploadData(new byte[10], () => done++);
        DataUploadManager.OnUploadBytes(0);
        DataUploadManager.OnUploadBytes(0);
        // One error is from the rejection and one from the timeout; the two later uploads both
        // succeed.
        Assert.Equal((2, 2), (done, Errors.Count()));
    }

    [Fact]
    public void Screenshot_WithOrWithoutCopy_LeavesObjectUnchanged()
    {
        Assert.Null(Window.Open("Test", 320, 180, offScreen: true));
        try
        {
            Atmosphere.Sky = null;
            var thing = SceneObject.Create("Thing");
            // A layer is a bit's index while the flag is the bit itself: a flag of 8 would give
            // layer 3.
            thing.Layer = BitOperations.TrailingZeroCount((int)LayerFlags.CamRotateTarget);
            thing.Add(new MeshFilter { Mesh = Shapes.Cube });
            thing.Add(new MeshRenderer { SharedMaterial = new("Unlit") { Color = "#FF0000" } });
            var turning = thing.Add<Turning>();
            byte[]? png = null;
            Texture? texture = null;
            ScreenShotGenerator.Generate(thing, new(0, 0, 5), default, (byte[] bytes) => png = bytes, clone: true);
            // Both pictures are requested before the next frame, one from a copy and one from the
            // object itself, so neither may disturb the other.
            ScreenShotGenerator.Generate(thing, new(0, 0, 5), default, (Texture picture) => texture = picture, clone: false);
            for (int i = 0; i < 3; i++)
                Loop.Frame(0.02f);
            foreach (var picture in (Texture[])[Texture.Decode(png)!, texture!])
            {
                Assert.Equal((512, 512), (picture.Width, picture.Height));
                // Row 256, column 256 at four bytes per pixel gives index 525312, where the red
                // cube must be. The first pixel has to show the background.
                int middle = (256 * 512 + 256) * 4;
                Assert.Equal([255, 0, 0], picture.Pixels[middle..(middle + 3)]);
                Assert.NotEqual([255, 0, 0], picture.Pixels[..3]);
            }
            // Three steps for three frames mean that the object kept updating normally, and its
            // layer is as before.
            Assert.Equal((3, BitOperations.TrailingZeroCount((int)LayerFlags.CamRotateTarget)), (turning.Steps, thing.Layer));
            // A copy left in the scene would raise this to 2.
            Assert.Equal(1, Turning.Living);
        }
        finally
        {
            Scenes.Clear();
            Window.Close();
        }
    }

    /// <summary>
    /// Steps belongs to one instance, while Living is static and so counts copies as well.
    /// </summary>
    sealed class Turning : Component
    {
        public int Steps { get; private set; }

        public static int Living { get; private set; }

        protected internal override void OnCreate() => Living++;

        protected internal override void OnDestroy() => Living--;

        protected internal override void Update() => Steps++;
    }
}
