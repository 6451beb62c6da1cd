/*
 * Draws widgets into a 640 by 360 picture and compares single pixels, or counts of lit ones, with
 * what the widgets should show. A test fills the declared `screen`, copies it to get live objects,
 * changes those and draws again. Draw runs a frame before it captures, so changes made since the
 * last one are in the picture that At and Ink read. The two small classes at the end run the
 * inherited tests with and without the simulated GPU.
 */
using System.Runtime.CompilerServices;

namespace Pavuro.Engine.Tests;

/// <summary>Draws widgets off screen, with one pixel per unit, and checks the pixels.</summary>
public abstract class InterfaceDrawingTest : RenderingTest
{
    readonly Overlay screen = new("Screen");

    /// <summary>
    /// The reference resolution must match the picture's size, as the tests use widget positions
    /// directly as pixel coordinates.
    /// </summary>
    private protected InterfaceDrawingTest(bool simulatesGpu) : base(simulatesGpu, 640, 360) =>
        screen.Get<Canvas>()!.ReferenceResolution = new(640, 360);

    [Fact]
    public void Widgets_Drawn_CoverOnlyTheirArea()
    {
        // Left half red, right half green. Point filtering keeps the halves unmixed, and
        // KeepAspect = false below lets this 2 by 1 texture fill the whole 40 by 40 square, so x
        // 170 is red and x 190 green.
        var checks = new Texture(2, 1, [255, 0, 0, 255, 0, 255, 0, 255]) { Filter = TextureFilter.Point };
        screen.Children.Add(Plain("box", 0, new(1, 0, 0)));
        // A radius of half the size gives a circle: its centre (60, 20) is green, but the corner
        // (41, 1) stays black.
        screen.Children.Add(new Picture("round") { Anchor = Anchor.BottomLeft, Position = new(40, 0), Size = new(40),
            Color = new(0, 1, 0), Radius = 20 });
        // The blue child reaches from 80 to 120, but the mask ends at 100, so 99 is blue and 101
        // black.
        screen.Children.Add(new Box("window")
        {
            Anchor = Anchor.BottomLeft, Position = new(80, 0), Size = new(20, 40), Components = { new Mask() },
            Children = { Plain("wide", 0, new(0, 0, 1)) },
        });
        screen.Children.Add(new Picture("quarter") { Anchor = Anchor.BottomLeft, Position = new(120, 0), Size = new(40),
            Color = Color.White, Fill = FillKind.Radial, FillAmount = 0.25f });
        screen.Children.Add(new Picture("picture") { Anchor = Anchor.BottomLeft, Position = new(160, 0), Size = new(40), Sprite = checks,
            KeepAspect = false });
        // White at half opacity over black gives 0.5 * 255, about 128 or 0x80 in each channel.
        var faint = Plain("faint", 200, Color.White);
        faint.Alpha = 0.5f;
        screen.Children.Add(faint);
        var shown = screen.Copy();
        var picture = Draw();
        // (39, 39) is the last pixel of the box, and (20, 41) lies just above it. The coordinates
        // are part of both compared strings, so a failure names the pixel.
        foreach (var (x, y, expected) in new (int, int, int)[]
        {
            (0, 0, 0xFF0000), (39, 39, 0xFF0000), (41, 1, 0), (60, 20, 0x00FF00), (99, 20, 0x0000FF), (101, 20, 0), (150, 30, 0xFFFFFF),
            (130, 30, 0), (150, 10, 0),
            (170, 20, 0xFF0000), (190, 20, 0x00FF00), (220, 20, 0x808080), (20, 41, 0),
        })
            Assert.Equal($"{x} {y} {expected:X6}", $"{x} {y} {At(picture, x, y):X6}");

        // The second one is drawn in front of the first.
        shown.Find("round")!.Rect.ScreenPosition = default;
        Assert.Equal(0x00FF00, At(Draw(), 20, 20));
        shown.Find("round")!.SiblingIndex = 0;
        Assert.Equal(0xFF0000, At(Draw(), 20, 20));
        shown.Find("box")!.SetActive(false);
        Assert.Equal(0x00FF00, At(Draw(), 20, 20));
        Assert.Empty(Errors);
    }

    [Fact]
    public void TextureView_TextureDestroyed_ShowsNoOther()
    {
        var lost = new Texture(1, 1, [255, 0, 0, 255]);
        screen.Children.Add(View("kept", 0, new(1, 1, [0, 255, 0, 255])));
        screen.Children.Add(View("lost", 40, lost));
        var shown = screen.Copy();
        Assert.Equal(0xFF0000, At(Draw(), 60, 20));
        lost.Destroy();
        // The move changes the screen after the texture is lost, yet leaves (20, 20) inside the
        // view, which now spans x 1 to 41.
        shown.Find("kept")!.Rect.AnchoredPosition = new(1, 0);
        var picture = Draw();
        Assert.Equal((0x00FF00, 0), (At(picture, 20, 20), At(picture, 60, 20)));

        static TextureView View(string name, float x, Texture texture) =>
            new(name) { Anchor = Anchor.BottomLeft, Position = new(x, 0), Size = new(40), Texture = texture };
    }

    [Fact]
    public void Screen_Closed_ReleasesItsTextures()
    {
        // The test holds the textures only by weak references, so one that survives the collection
        // is still referenced from somewhere else.
        var textures = ShowTextures();
        Draw();
        Loop.Frame(0.01f);
        GC.Collect();
        Assert.DoesNotContain(textures, texture => texture.IsAlive);

        // Without inlining, the locals of this method are gone when it returns. Inlined, they
        // could stay alive in the test's own frame and keep the textures from being collected.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference[] ShowTextures()
        {
            var textures = new List<WeakReference>();
            var window = new Box("window") { Anchor = Anchor.Fill };
            for (int i = 0; i < 20; i++)
            {
                var texture = new Texture(1, 1);
                textures.Add(new(texture));
                window.Children.Add(new TextureView("view") { Anchor = Anchor.BottomLeft, Position = new(i * 10, 0), Size = new(10),
                    Texture = texture });
            }
            // The window goes into a copy of the screen, not into the `screen` field, which would
            // keep it and its textures reachable.
            var shown = window.Copy();
            shown.SetParent(screen.Copy(), keepWorldPose: false);
            Draw();
            shown.Destroy();
            return [.. textures];
        }
    }

    [Fact]
    public void Image_AppearanceChanged_IsRedrawnImmediately()
    {
        Texture red = new(1, 1, [255, 0, 0, 255]), green = new(1, 1, [0, 255, 0, 255]);
        // Seen only where the box in front of it draws nothing: with a clear colour and with a
        // fill amount of 0.
        screen.Children.Add(Plain("behind", 0, new(0, 0, 1)));
        screen.Children.Add(Plain("box", 0, Color.White));
        screen.Children.Add(new Picture("first") { Anchor = Anchor.BottomLeft, Position = new(40, 0), Size = new(40), Sprite = red });
        screen.Children.Add(new Picture("second") { Anchor = Anchor.BottomLeft, Position = new(80, 0), Size = new(40), Sprite = green });
        var shown = screen.Copy();
        var (box, second) = (shown.Find("box")!.Get<Image>()!, shown.Find("second")!.Get<Image>()!);
        Assert.Equal((0xFFFFFF, 0xFF0000, 0x00FF00), Look());
        foreach (var (color, seen) in new[] { (new Color(1, 0, 1), 0xFF00FF), (Color.Clear, 0x0000FF), (new(1, 1, 0), 0xFFFF00) })
        {
            box.Color = color;
            Assert.Equal((seen, 0xFF0000, 0x00FF00), Look());
        }
        second.Sprite = red;
        Assert.Equal((0xFFFF00, 0xFF0000, 0xFF0000), Look());
        box.Fill = FillKind.Horizontal;
        box.FillAmount = 0;
        Assert.Equal((0x0000FF, 0xFF0000, 0xFF0000), Look());

        static (int, int, int) Look()
        {
            var picture = Draw();
            return (At(picture, 20, 20), At(picture, 60, 20), At(picture, 100, 20));
        }
    }

    /// <summary>Some texts change in every frame.</summary>
    [Fact]
    public void Text_ChangedBesidePicture_OthersAreNotBuiltAgain()
    {
        var red = new Texture(1, 1, [255, 0, 0, 255]);
        screen.Children.Add(new Picture("icon") { Anchor = Anchor.BottomLeft, Size = new(40), Sprite = red });
        screen.Children.Add(new Label("time") { Anchor = Anchor.BottomLeft, Position = new(40, 0), Size = new(100, 40), Text = "10" });
        screen.Children.Add(new Box("other") { Anchor = Anchor.BottomLeft, Position = new(140, 0), Size = new(40),
            Components = { new Counted() } });
        var shown = screen.Copy();
        Draw();
        var (time, other) = (shown.Find("time")!.Get<Text>()!, shown.Find("other")!.Get<Counted>()!);
        // `built` is read before this second Draw, so a frame in which nothing changed must not
        // count either.
        int built = other.Built, ink = Ink(Draw(), 40, 0, 100, 40);
        time.Value = "88";
        Assert.NotEqual(ink, Ink(Draw(), 40, 0, 100, 40));
        Assert.Equal(built, other.Built);
    }

    [Fact]
    public void Text_MovedByFractions_LooksTheSame()
    {
        var label = new Label { Anchor = Anchor.BottomLeft, Text = "Hamburg", Position = new(10, 10) };
        screen.Children.Add(label);
        var shown = screen.Copy().Children[0];
        var first = Draw();
        int ink = Ink(first, 0, 0, 640, 360), inside = Ink(first, 10, 10, (int)shown.Rect.Width + 2, (int)shown.Rect.Height + 1);
        // Without a minimum, an empty picture would pass the comparisons, as 0 equals 0.
        Assert.True(ink > 300);
        Assert.Equal(ink, inside);
        // The count is expected to stay exact although the label isn't on whole pixels, so its
        // letters may not smear into neighbouring ones.
        shown.Rect.AnchoredPosition = new(100.3f, 50.4f);
        Assert.Equal(ink, Ink(Draw(), 100, 50, (int)shown.Rect.Width + 2, (int)shown.Rect.Height + 1));
        Assert.Empty(Errors);
    }

    static Picture Plain(string name, float x, Color color) =>
        new(name) { Anchor = Anchor.BottomLeft, Position = new(x, 0), Size = new(40), Color = color };

    static Texture Draw()
    {
        Loop.Frame(0.01f);
        return Screen.Capture();
    }

    /// <summary>
    /// Rows count from the bottom, with four bytes per pixel, and alpha is dropped. In a 640 wide
    /// picture, (60, 20) starts at byte (20 * 640 + 60) * 4 = 51440. An x beyond the width would
    /// read from the next row.
    /// </summary>
    static int At(Texture picture, int x, int y)
    {
        var pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4);
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    }

    /// <summary>The number of pixels in an area that aren't black.</summary>
    static int Ink(Texture picture, int left, int bottom, int width, int height)
    {
        int count = 0;
        for (int y = bottom; y < bottom + height; y++)
            for (int x = left; x < left + width; x++)
                if (At(picture, x, y) != 0)
                    count++;
        return count;
    }

    /// <summary>Counts how often it is entered into the list of everything on the screen.</summary>
    sealed class Counted : Graphic
    {
        internal int Built { get; private set; }

        /// <summary>
        /// The count rests on this property being read when the list is built, so another reader
        /// would change what the test measures.
        /// </summary>
        internal override Texture? Shown
        {
            get
            {
                Built++;
                return null;
            }
        }

        private protected override void Draw(Shape shape, float pixelsPerUnit) =>
            shape.AddQuad(Rect.Min, Rect.Max, default, default, uint.MaxValue, ShapeKind.Plain);
    }
}

public sealed class GpuInterfaceDrawingTest() : InterfaceDrawingTest(simulatesGpu: true);

public sealed class SoftwareInterfaceDrawingTest() : InterfaceDrawingTest(simulatesGpu: false);
