/*
 * Paints the textures for effects, lines, noise, sky, markers, interface and overlays, and writes
 * each one as a PNG. A table pairs names and widths with paint functions; Save makes a canvas for
 * each entry, runs its function and saves the result below the given folder. The functions either
 * compute a color per pixel with Each, helped by the distance and angle methods at the end, or
 * stack shapes with Draw, where later shapes lie over earlier ones. Positions run from 0 to 1 with
 * y downward, so they don't depend on the width in pixels.
 */
using System.Numerics;
using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>
/// Textures for particles, sky, water, markers and the edges of the screen. Textures that the game tints are white. v runs upward and u to
/// the right, so trails and beams run along u.
/// </summary>
static class Effects
{
    /// <summary>By family and name. The number is the width in pixels.</summary>
    static readonly (string Name, int Width, Action<Canvas> Paint)[] pictures =
    [
        ("effects/soft", 64, on => Glow(on, 2.2f)),
        ("effects/glow", 128, on => Glow(on, 4)),
        ("effects/halo-1", 128, on => Glow(on, 3)),
        ("effects/halo-2", 128, on => on.Each((p, _) => Color.White.Fade(Fall(p, 5) + 0.5f * Ring(p, 0.72f, 0.12f)))),
        ("effects/halo-3", 128, on =>
            on.Each((p, _) => Color.White.Fade(Fall(p, 3.5f) * (0.55f + 0.45f * MathF.Pow(Math.Abs(MathF.Cos(Angle(p) * 4)), 6))))),
        ("effects/flare", 128, on =>
            on.Each((p, _) => Color.White.Fade(Fall(p, 6) + Needle(p.X - 0.5f, p.Y - 0.5f) + Needle(p.Y - 0.5f, p.X - 0.5f)))),
        ("effects/rays", 256, on =>
            on.Each((p, _) => Color.White.Fade(Fall(p, 1.2f) * Canvas.Smooth(MathF.Cos(Angle(p) * 12) * 4 + 0.5f)))),
        ("effects/smoke", 128, Smoke),
        ("effects/dust", 64, on => Lump(on, Box(0.14f, 0.14f, 0.72f, 0.72f, 0.1f))),
        ("effects/spark", 64, on => on.Each((p, _) => Color.White.Fade(Fall(p, 9) + 0.8f * Needle(p.X - 0.5f, (p.Y - 0.5f) * 1.5f)))),
        ("effects/ring", 128, on => on.Each((p, _) => Color.White.Fade(Ring(p, 0.8f, 0.13f)))),
        ("effects/shockwave", 128, on =>
            on.Each((p, _) => Color.White.Fade(Far(p) < 0.88f ? MathF.Pow(Far(p) / 0.88f, 5) : Canvas.Smooth((0.94f - Far(p)) / 0.06f)))),
        ("effects/star", 64, on => Lump(on, Star(0.5f, 0.53f, 5, 0.43f, 0.21f).Grow(0.03f))),
        ("effects/twinkle", 64, on => on.Draw(Star(0.5f, 0.5f, 4, 0.48f, 0.1f), Color.White, 0.05f)),
        ("effects/plus", 64, on => Lump(on, Box(0.36f, 0.1f, 0.28f, 0.8f, 0.06f) | Box(0.1f, 0.36f, 0.8f, 0.28f, 0.06f))),
        ("effects/leaf", 64, Leaf),
        ("effects/flame", 128, on => Flame(on, "#FFF9D8", "#FFC23A", "#F2541B")),
        ("effects/flame-white", 128, on => Flame(on, "#FFFFFF", "#FFFFFF", "#C8C8C8")),
        ("effects/bubble", 64, Bubble),
        ("effects/snowflake", 64, on =>
            on.Draw((Line(0.06f, 0.5f, 0.5f, 0.5f, 0.08f) | Line(0.05f, 0.38f, 0.14f, 0.5f, 0.26f, 0.62f, 0.14f)).Around(6),
                Color.White, 0.03f)),
        ("effects/drop", 64, on => Lump(on, Disc(0.5f, 0.64f, 0.24f) | Polygon(0.5f, 0.06f, 0.715f, 0.54f, 0.285f, 0.54f))),
        ("effects/splash", 128, Splash),
        ("effects/ripple", 128, on =>
            on.Each((p, _) => Color.White.Fade(Ring(p, 0.86f, 0.07f) + 0.55f * Ring(p, 0.6f, 0.06f) + 0.25f * Ring(p, 0.36f, 0.05f)))),
        ("effects/lightning", 128, on =>
        {
            // Seven points zigzag from top to bottom. Both ends are at x = 0.5 on the border, so
            // copies placed above each other would line up.
            float[] path = [0.5f, 0, 0.42f, 0.16f, 0.58f, 0.33f, 0.4f, 0.52f, 0.6f, 0.7f, 0.46f, 0.86f, 0.5f, 1];
            on.Draw(Line(0.12f, path), Color.White.Fade(0.5f), 0.2f);
            on.Draw(Line(0.03f, path), Color.White, 0.03f);
        }),
        ("effects/muzzle-flash", 128, on =>
        {
            // Both stars have seven tips around the same center, so the pale one sits inside the
            // orange one. It has to come second or it would be covered.
            on.Draw(Star(0.5f, 0.5f, 7, 0.46f, 0.16f), "#FFB224", 0.08f);
            on.Draw(Star(0.5f, 0.5f, 7, 0.32f, 0.13f), "#FFF3C4", 0.08f);
        }),
        ("effects/swirl", 256, on => on.Each((p, _) =>
        {
            // The factor 3 makes three arms and must be a whole number, or a seam would show where
            // Angle jumps from pi to -pi. The logarithm bends the arms: from center to border it
            // adds about 20 radians, which turns each arm by 20 / 3 = 6.7, a bit more than a full
            // turn. 0.06 keeps the logarithm finite at the center.
            var arm = MathF.Sin(Angle(p) * 3 + MathF.Log(Far(p) + 0.06f) * 7);
            // The first factor fades the swirl out from Far = 0.75 to the border. 0.15 remains
            // between the arms, so the gaps are dim and not empty.
            return Color.White.Fade(Canvas.Smooth((1 - Far(p)) * 4) * (0.15f + 0.85f * Canvas.Smooth(arm * 0.9f + 0.5f)));
        })),
        ("effects/trail", 64, on => on.Each((p, _) => Color.White.Fade(Across(p.Y, 1.5f) * Canvas.Smooth(p.X)))),
        ("effects/beam", 64, on => on.Each((p, _) => Color.White.Fade(0.55f * Across(p.Y, 2) + Across(p.Y, 14)))),
        // A strip: open, half closed, closed.
        ("effects/eyelids", 64, on => on.Draw(Box(0.25f, 0, 0.25f, 0.55f) | Box(0.5f, 0, 0.5f, 1), "#2E3542")),
        ("effects/blob-shadow", 64, on => on.Each((p, _) => Color.Black.Fade(0.6f * Canvas.Smooth((1 - Far(p)) * 1.7f)))),

        // These are tileable.
        ("lines/dots", 32, on => on.Draw(Disc(0.5f, 0.5f, 0.32f), Color.White)),
        ("lines/dashes", 64, on => on.Draw(Box(0.14f, 0.3f, 0.72f, 0.4f, 0.2f), Color.White)),
        ("lines/arrows", 64, on => on.Draw(Line(0.2f, 0.3f, 0.2f, 0.64f, 0.5f, 0.3f, 0.8f), Color.White)),
        ("water/normal", 256, on => Normals(on, p => 0.012f * Noise.Waves(p, 61))),
        ("noise/soft", 256, on => on.Each((p, _) => Gray(Noise.Rough(p, 4, 65)))),
        ("noise/cells", 256, on => on.Each((p, _) => Gray(1.7f * Noise.Stones(p, 6, 6, 66, 0.95f).Joint))),
        ("sky/clouds", 512, on => Clouds(on, 4, 0.035f, 0.055f, "#BFD0EA")),
        ("sky/cotton", 512, on => Clouds(on, 3, 0.065f, 0.05f, "#F0A6CE")),
        ("sky/stars", 512, Stars),
        ("sky/sun", 256, on => on.Each((p, _) => ((Color)"#FFFBE6").Mix("#FFD76A", Canvas.Smooth((Far(p) - 0.3f) * 3))
            .Fade(Canvas.Smooth((0.42f - Far(p)) / 0.03f) + 0.5f * Fall(p, 2.5f)))),
        ("markers/grid", 64, on => on.Draw(Box(0, 0, 1, 1).Outline(0.07f), Color.White)),
        ("markers/cursor-face", 128, on =>
        {
            on.Draw(Box(0, 0, 1, 1), Color.White.Fade(0.28f));
            on.Draw(Box(0.02f, 0.02f, 0.96f, 0.96f, 0.05f).Outline(0.06f), Color.White);
        }),
        // The edge that would be dragged is at v = 0, the corner at u = v = 0.
        ("markers/cursor-edge", 128, on => on.Each((p, _) => Color.White.Fade(0.2f + 0.8f * Canvas.Smooth((p.Y - 0.72f) * 8)))),
        ("markers/cursor-corner", 128, on =>
            on.Each((p, _) => Color.White.Fade(0.2f + 0.8f * Canvas.Smooth((0.34f - Vector2.Distance(p, new(0, 1))) * 12)))),
        ("markers/teleporter", 128, on => on.Each((p, _) =>
        {
            // Three bands over the height, bent by two ripples over the width. The ripples move a
            // band by at most 0.12 / 3 = 0.04 of the height. Both counts are whole, so opposite
            // borders match.
            var wave = MathF.Sin((p.Y * 3 + 0.12f * MathF.Sin(p.X * MathF.Tau * 2)) * MathF.Tau);
            return Color.White.Fade(0.25f + 0.75f * Canvas.Smooth(wave * 0.8f + 0.3f));
        })),
        ("markers/plate", 128, on => Plate(on, "#8B95A5", "#C9D1DC")),
        ("markers/plate-team", 128, on => Plate(on, "#D5D9E0", "#FFFFFF")),

        // Behind full screens. The game lets it drift slowly.
        ("interface/pattern", 256, on =>
        {
            // Four rows of two cubes, with every second row shifted by a quarter. For i = 3 the
            // center is at 0.5 + 0.25 + 0.125 = 0.875 and 0.375. The number of rows must stay
            // even, or the shift would break where the pattern repeats.
            for (var i = 0; i < 8; i++)
                on.Draw(Cube(i % 2 * 0.5f + i / 2 % 2 * 0.25f + 0.125f, i / 2 * 0.25f + 0.125f, 0.085f), Color.White.Fade(0.09f));
        }),
        ("interface/logo", 256, Logo),
        ("interface/gold", 512, Gold),

        // Cover the whole screen when something happens to the player
        ("overlays/damage", 512, on => on.Each((p, _) => ((Color)"#E5484D").Fade(0.9f * Rim(p, 0.3f)))),
        ("overlays/healing", 512, on => on.Each((p, _) => ((Color)"#2FBF71").Fade(0.8f * Rim(p, 0.25f)))),
        ("overlays/burning", 512, on => on.Each((p, _) =>
            ((Color)"#FFD23A").Mix("#E8420F", Canvas.Smooth(Rim(p, 0.2f) * 1.3f))
                .Fade(Canvas.Smooth(Rim(p, 0.35f) * 2.2f * Noise.Rough(p, 9, 71) * (0.6f + 0.8f * p.Y))))),
        ("overlays/poison", 512, on => on.Each((p, _) =>
            ((Color)"#A8F03A").Mix("#3D1B63", Rim(p, 0.3f)).Fade(Canvas.Smooth(Rim(p, 0.36f) * 2.4f * Noise.Rough(p, 6, 72))))),
        ("overlays/frozen", 512, on => on.Each((p, _) =>
        {
            // Pixels near a joint are lit strongly. Elsewhere the tone depends on the stone alone,
            // so each ice crystal is flat. The second noise value varies the opacity separately:
            // for 0 the ice begins where Rim is 0.09, for 1 already at 0.06.
            var (joint, stone) = Noise.Stones(p, 10, 10, 73, 0.95f);
            return ((Color)"#BFE9FF").Lit(joint < 0.05f ? 0.8f : 0.4f * Noise.At(stone, 0, 73))
                .Fade(Canvas.Smooth(Rim(p, 0.3f) * (1.1f + 0.7f * Noise.At(stone, 1, 73)) - 0.1f));
        })),
    ];

    public static void Save(string folder)
    {
        // Up to four paint functions run at once and in no fixed order, so a function may only
        // change the canvas it is given.
        Parallel.ForEach(pictures, new() { MaxDegreeOfParallelism = 4 }, picture =>
        {
            // Goes by the family before the slash, so a new picture in these four families repeats
            // by itself. A tileable one in another family must be added here, like the pattern.
            var repeats = picture.Name.Split('/')[0] is "lines" or "water" or "noise" or "sky" || picture.Name == "interface/pattern";
            // Painted larger than it is saved: 64 becomes 256 and 128 becomes 512, but 256 becomes
            // 512 and 512 becomes 1024. The smaller factor keeps the big canvases affordable.
            var canvas = new Canvas(picture.Width * (picture.Width > 128 ? 2 : 4), repeats);
            picture.Paint(canvas);
            canvas.Save(Path.Combine(folder, picture.Name + ".png"), picture.Width);
        });
    }

    /// <summary>Three bars: one on top of two.</summary>
    static void Gold(Canvas on)
    {
        // The upper bar comes last because its lower edge at 0.34 + 0.2 = 0.54 covers the upper
        // edges of the others at 0.62 - 0.1 = 0.52. The lower two meet at x = 0.5, as each is 0.22
        // wide to both sides.
        foreach (var (x, y) in ((float, float)[])[(0.28f, 0.62f), (0.72f, 0.62f), (0.5f, 0.34f)])
        {
            // The dark outline of the top and front together. It is grown, so a rim of it stays
            // visible around the faces drawn over it.
            on.Draw(Polygon(x - 0.14f, y - 0.1f, x + 0.14f, y - 0.1f, x + 0.17f, y, x + 0.22f, y + 0.2f, x - 0.22f, y + 0.2f, x - 0.17f,
                y).Grow(0.016f), "#8A4B08", 0, 0.03f, 0.02f);
            on.Draw(Polygon(x - 0.17f, y, x + 0.17f, y, x + 0.22f, y + 0.2f, x - 0.22f, y + 0.2f), "#F7A91E", 0, 0.03f, 0.03f);
            // Ends 0.008 above the front, which leaves a thin dark seam between the two faces.
            on.Draw(Polygon(x - 0.14f, y - 0.1f, x + 0.14f, y - 0.1f, x + 0.17f, y - 0.008f, x - 0.17f, y - 0.008f),
                "#FFE38A", 0, 0.02f, 0.02f);
            on.Draw(Polygon(x - 0.12f, y + 0.055f, x + 0.12f, y + 0.055f, x + 0.14f, y + 0.145f, x - 0.14f, y + 0.145f), "#FFC445",
                0.01f, -0.02f, 0.015f);
        }
        // One pass after all bars. The sparkles follow it, so they stay plain white.
        on.Light(0.35f, 0.25f);
        foreach (var (x, y, size) in ((float, float, float)[])[(0.35f, 0.27f, 0.09f), (0.87f, 0.56f, 0.06f)])
            on.Draw(Star(x, y, 4, size, size * 0.18f), Color.White, 0.012f);
    }

    /// <summary>A cube seen from a corner, as three faces with gaps.</summary>
    static Shape Cube(float x, float y, float size)
    {
        // One face of the cube: a rhombus that covers 120 degrees of a hexagon with radius 0.5.
        // Shrinking it around its own center, about (0.72, 0.38), creates the gaps.
        var side = Polygon(0.5f, 0.5f, 0.5f, 0, 0.933f, 0.25f, 0.933f, 0.75f).Scale(0.86f, 0.72f, 0.38f);
        // The copies are made while the face is still placed around the middle of the image, so
        // Around must come before Move. The hexagon has radius 0.5, hence size * 2 gives it the
        // radius size.
        return side.Around(3).Scale(size * 2).Move(x - 0.5f, y - 0.5f);
    }

    /// <summary>A large cube, and a small one that is just being added.</summary>
    static void Logo(Canvas on)
    {
        void Block(float x, float y, float size, Color top, Color left, Color right)
        {
            // x and y are the corner where the three faces meet and size is the length of an edge.
            // 0.866 is the cosine of 30 degrees, so an edge of 0.38 goes 0.329 sideways and 0.19
            // up or down.
            float w = size * 0.866f, h = size / 2;
            on.Draw(Polygon(x, y - size, x + w, y - h, x, y, x - w, y - h).Grow(0.008f), top, 0, 0.02f, 0.03f);
            on.Draw(Polygon(x - w, y - h, x, y, x, y + size, x - w, y + h).Grow(0.008f), left, 0, 0.02f, 0.03f);
            on.Draw(Polygon(x + w, y - h, x, y, x, y + size, x + w, y + h).Grow(0.008f), right, 0, 0.02f, 0.03f);
        }
        Block(0.46f, 0.58f, 0.38f, "#FFD267", "#FFB224", "#E07B1A");
        // Drawn second, because its lowest corner at 0.22 + 0.17 = 0.39 reaches slightly over the
        // top face of the large cube.
        Block(0.75f, 0.22f, 0.17f, "#8FC1FF", "#3B82F6", "#2458C4");
        on.Light(0.35f, 0);
    }

    static void Smoke(Canvas on)
    {
        for (var i = 0; i < 14; i++)
        {
            // Steps of 2.4 radians, about 137.5 degrees, never line up in rows, and the square
            // root spreads the puffs evenly over the area. The last one is 0.22 * sqrt(13 / 14) =
            // 0.212 from the center.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            float away = 0.22f * MathF.Sqrt(i / 14f), x = 0.5f + sin * away, y = 0.5f + cos * away;
            // Each puff is a gray disc to the lower right under a smaller white one to the upper
            // left, so the shading comes from the drawing itself without a call of Light.
            on.Draw(Disc(x + 0.015f, y + 0.02f, 0.2f), ((Color)"#C2C8D6").Fade(0.6f), 0.2f);
            on.Draw(Disc(x - 0.02f, y - 0.03f, 0.15f), Color.White.Fade(0.75f), 0.2f);
        }
    }

    /// <summary>A small solid object in white, so that the game can tint it.</summary>
    static void Lump(Canvas on, Shape shape)
    {
        // This gray is 236 / 255 = 0.93, which leaves some room for brighter places than the body.
        on.Draw(shape, "#ECECEC", 0, 0.06f, 0.08f);
        on.Light(0.4f, 0);
    }

    static void Leaf(Canvas on)
    {
        // Two discs on one diagonal overlap in a lens whose tips are on the other diagonal, near
        // (0.16, 0.84) and (0.84, 0.16).
        on.Draw(Disc(0.22f, 0.22f, 0.62f) & Disc(0.78f, 0.78f, 0.62f), "#6FBF3A", 0, 0.05f, 0.12f);
        on.Light(0.4f, 0);
        // The veins come after Light and stay flat. The stem starts at (0.12, 0.88), beyond the
        // tip of the leaf.
        on.Draw(Line(0.035f, 0.12f, 0.88f, 0.78f, 0.22f), "#3F7F2A");
        // Each side vein starts on the middle one, where x + y = 1: for i = 2 it goes from (0.6,
        // 0.4) to (0.66, 0.2).
        for (var i = 0; i < 3; i++)
            on.Draw(Line(0.025f, 0.32f + i * 0.14f, 0.68f - i * 0.14f, 0.36f + i * 0.15f, 0.5f - i * 0.15f), "#3F7F2A");
    }

    static void Flame(Canvas on, Color heart, Color middle, Color edge)
    {
        // One outline serves all three layers. They shrink toward a point near the foot, so the
        // inner flames sit low: the tip moves from 0.05 to 0.24 and then to 0.49. The order must
        // be from the largest to the smallest.
        var shape = Disc(0.5f, 0.66f, 0.27f) | Polygon(0.56f, 0.05f, 0.66f, 0.3f, 0.76f, 0.58f, 0.24f, 0.58f, 0.34f, 0.36f);
        on.Draw(shape, edge.Fade(0.85f), 0.14f);
        on.Draw(shape.Scale(0.76f, 0.5f, 0.84f), middle, 0.12f);
        on.Draw(shape.Scale(0.46f, 0.5f, 0.86f), heart, 0.1f);
    }

    static void Bubble(Canvas on)
    {
        // The opacity is 0.12 in the center and rises steeply to 0.72 at Far = 0.88, then drops to
        // 0. That cut is at radius 0.44, and the outline drawn next at 0.43 softens it.
        on.Each((p, _) => ((Color)"#DDF4FF").Fade(Far(p) < 0.88f ? 0.12f + 0.6f * MathF.Pow(Far(p) / 0.88f, 6) : 0));
        on.Draw(Disc(0.5f, 0.5f, 0.43f).Outline(0.035f), Color.White.Fade(0.9f), 0.03f);
        on.Draw(Arc(0.5f, 0.5f, 0.3f, 0.07f, -70, -20), Color.White, 0.03f);
    }

    static void Splash(Canvas on)
    {
        for (var i = 0; i < 9; i++)
        {
            // Nine jets fan out from -44 to 44 degrees around a point near the lower border. The
            // remainders of i vary their lengths and the drops, so that the fan looks irregular.
            var lean = (i - 4) * 11f;
            on.Draw(Stroke(0.5f, 0.54f - 0.03f * (i % 2), 0.66f - 0.07f * (i % 3), 0.075f, 90).Turn(lean, 0.5f, 0.95f),
                ((Color)"#E9F7FF").Fade(0.9f), 0.02f);
            on.Draw(Disc(0.5f, 0.12f + 0.05f * (i % 3), 0.022f + 0.012f * (i % 2)).Turn(lean * 1.15f, 0.5f, 0.95f), Color.White, 0.01f);
        }
    }

    static void Clouds(Canvas on, int side, float least, float more, Color shade)
    {
        // The empty sky is white with alpha 0, so the invisible pixels carry white and not black.
        on.Each((_, _) => Color.White.Fade(0));
        for (var heap = 0; heap < side * side; heap++)
        {
            // One heap per cell of a grid, kept between 0.15 and 0.85 of the cell for noise from 0
            // to 1, so heaps are spread without gaps or rows. With side = 4, heap 6 is in column 2
            // and row 1, at x from 0.54 to 0.71.
            float x = (heap % side + 0.15f + 0.7f * Noise.At(heap, 0, 67)) / side,
                y = (heap / side + 0.15f + 0.7f * Noise.At(heap, 1, 67)) / side, size = least + more * Noise.At(heap, 2, 67);
            // Both passes ask for the same noise values, so the white puffs repeat the shaded ones
            // 0.42 * size higher and leave a shaded underside.
            foreach (var (tone, drop) in ((Color, float)[])[(shade, 0.42f), ("#FFFFFF", 0)])
                for (var i = 0; i < 13; i++)
                {
                    var (along, up) = (Noise.At(heap, i, 68) * 2 - 1, Noise.At(heap, i, 69));
                    // Puffs shrink from 0.75 * size in the middle to 0.3 * size at the ends, and
                    // the rise below shrinks to nothing there too. That gives the heap a flat base
                    // and a domed top.
                    var puff = size * (0.75f - 0.45f * Math.Abs(along));
                    on.Draw(Disc(x + along * size * 1.7f, y + (drop - up * (1 - Math.Abs(along)) * 0.7f) * size, puff),
                        tone.Fade(0.8f), 0.02f);
                }
        }
    }

    static void Stars(Canvas on)
    {
        on.Each((_, _) => Color.White.Fade(0));
        for (var i = 0; i < 420; i++)
        {
            // The fifth power makes bright stars rare: noise of 0.5 gives only 0.03, and the extra
            // glow above 0.7 needs noise above 0.93.
            float x = 0.01f + 0.98f * Noise.At(i, 0, 90), y = 0.01f + 0.98f * Noise.At(i, 1, 90), bright = MathF.Pow(Noise.At(i, 2, 90), 5);
            // The test for 5 comes first, so star 15 is warm. Of the 420 stars 84 are warm, 112
            // bluish and 224 white.
            Color tone = i % 5 == 0 ? "#FFE3B8" : i % 3 == 0 ? "#BFD8FF" : "#FFFFFF";
            on.Draw(Disc(x, y, 0.0011f + 0.0022f * bright), tone.Fade(0.35f + 0.65f * bright), 0.0025f);
            if (bright > 0.7f)
                on.Draw(Disc(x, y, 0.004f), tone.Fade(0.35f), 0.012f);
        }
    }

    static void Plate(Canvas on, Color metal, Color sign)
    {
        // The dark metal remains visible as a border of 0.05 around the plate.
        on.Fill(metal.Lit(-0.35f));
        on.Draw(Box(0.05f, 0.05f, 0.9f, 0.9f, 0.1f), metal, 0, 0.03f, 0.04f);
        on.Draw(Disc(0.5f, 0.5f, 0.31f).Outline(0.07f), sign, 0, 0.015f, 0.02f);
        on.Draw(Polygon(0.36f, 0.42f, 0.64f, 0.42f, 0.5f, 0.64f).Grow(0.02f), sign, 0, 0.015f, 0.02f);
        on.Light(0.5f, 0.3f);
    }

    /// <summary>A normal map: x in red, y (up in the image) in green.</summary>
    static void Normals(Canvas on, Func<Vector2, float> height) => on.Each((p, _) =>
    {
        // One pixel of the saved image, as long as the picture using it is 256 wide.
        const float Step = 1 / 256f;
        // The slope is measured across two steps. The y difference is above minus below, because y
        // runs down here but green means up. Samples at the border fall outside 0 to 1, so the
        // height function must repeat for the map to be tileable.
        var slope = new Vector2(height(p + new Vector2(Step, 0)) - height(p - new Vector2(Step, 0)),
            height(p - new Vector2(0, Step)) - height(p + new Vector2(0, Step))) / (2 * Step);
        // Maps each component from -1..1 to 0..1. Flat water gives (0.5, 0.5, 1); a slope of 0.25
        // in x gives about (0.15, 0.5, 0.85). The factor 4 sets how strong the waves look.
        return new(Vector3.Normalize(new(-slope * 4, 1)) / 2 + new Vector3(0.5f));
    });

    static void Glow(Canvas on, float sharpness) => on.Each((p, _) => Color.White.Fade(Fall(p, sharpness)));

    /// <summary>
    /// The clamp is needed because callers scale their noise, by 1.7 for the cells, and may pass 1.
    /// </summary>
    static Color Gray(float value) => new(new(Math.Clamp(value, 0, 1)));

    /// <summary>0 in the center, 1 where the circle touches the border.</summary>
    static float Far(Vector2 p) => Vector2.Distance(p, new(0.5f)) * 2;

    /// <summary>
    /// Radians, 0 upward and growing clockwise, so the right side is pi / 2. The value jumps
    /// straight below the center; callers hide that by multiplying with whole numbers inside a sine
    /// or cosine.
    /// </summary>
    static float Angle(Vector2 p) => MathF.Atan2(p.X - 0.5f, 0.5f - p.Y);

    /// <summary>Bright in the center, fading to nothing at the border.</summary>
    static float Fall(Vector2 p, float sharpness) => MathF.Pow(Math.Max(0, 1 - Far(p)), sharpness / 1.6f) * Canvas.Smooth((1 - Far(p)) * 6);

    /// <summary>
    /// The radius and width are in units of Far, twice the distance in the image. A radius of 0.8
    /// and a width of 0.13 give a ring between 0.67 and 0.93.
    /// </summary>
    static float Ring(Vector2 p, float radius, float width) => Canvas.Smooth(1 - Math.Abs(Far(p) - radius) / width);

    /// <summary>
    /// 1 in the middle and 0 at both borders. A larger sharpness narrows it: at v = 0.25 the power
    /// 2 leaves 0.5, the power 14 only 0.008. v must stay within 0 to 1, as a negative sine has no
    /// fractional power.
    /// </summary>
    static float Across(float v, float sharpness) => MathF.Pow(MathF.Sin(v * MathF.PI), sharpness);

    /// <summary>
    /// A thin ray through the center. It ends at 1 / 2.1 = 0.476 to each side, while its half width
    /// shrinks from 0.018 to under 0.004. The constant 0.003 keeps the divisor above 0. The flare
    /// adds two of these with swapped arguments to form a cross.
    /// </summary>
    static float Needle(float along, float across) =>
        MathF.Pow(Math.Max(0, 1 - Math.Abs(along) * 2.1f), 2)
        * Canvas.Smooth(1 - Math.Abs(across) / (0.003f + 0.03f * Math.Max(0, 0.5f - Math.Abs(along))));

    /// <summary>0 in the center of the screen, 1 at its border. The transparent part has rounded corners.</summary>
    static float Rim(Vector2 p, float width)
    {
        var (x, y) = (p.X * 2 - 1, p.Y * 2 - 1);
        // The fourth powers give a rounded square: 1 in the middle of each side, but 1.19 in the
        // corners.
        var far = MathF.Pow(x * x * x * x + y * y * y * y, 0.25f);
        // The argument is 1 at far = 1 and 0 at far = 1 - 2 * width, so width is a share of the
        // whole image. With 0.3 the effect starts at far = 0.4.
        return Canvas.Smooth((far - 1) / (2 * width) + 1);
    }
}
