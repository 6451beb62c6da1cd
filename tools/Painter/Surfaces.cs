/*
 * Paints tileable textures onto a Canvas that the caller passes in. A typical method lays a base
 * coat with Wash, Fill or Each, draws shapes over it, adds relief through Raise or the height
 * arguments of Draw, and finishes with Light. Later shapes cover earlier ones, so the order of the
 * calls decides what is on top. Molten skips Light, and Grid calls it before its glowing lines.
 * The class keeps no state: variation comes from Noise, keyed by an item's index, a column number
 * and a seed. Many shapes reach past the border and rely on the canvas to continue them on the
 * opposite side.
 */
using System.Numerics;
using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>
/// Functions that paint a square of two by two meters on the face of a cube. All are tileable. Materials for whole landscapes have low
/// contrast, and high contrast is reserved for materials that players must notice.
/// </summary>
static class Surfaces
{
    /// <summary>A coat of paint: slightly uneven, with a soft edge and a few brush strokes.</summary>
    public static void Paint(Canvas on, Color color, int seed = 0)
    {
        Wash(on, color, 0.09f, seed);
        Edge(on);
        // Each stroke stays in its own fifth of the height, so they can't bunch up: for i = 2 and
        // R from 0 to 1, its centre lies between 0.46 and 0.54. Even strokes are darker than the
        // coat, odd ones lighter.
        for (var i = 0; i < 5; i++)
            on.Draw(Stroke(0.2f + 0.6f * R(i, 0, seed), (i + 0.3f + 0.4f * R(i, 1, seed)) / 5, 0.4f + 0.25f * R(i, 2, seed), 0.07f,
                -22 + 8 * R(i, 3, seed), 0.03f), color.Lit(i % 2 == 0 ? -0.12f : 0.14f).Fade(0.8f), 0.016f);
        on.Light(0.4f, 0.15f);
    }

    /// <summary>
    /// Draws 49 tufts of three blades row by row from the top, so that a lower tuft overlaps the
    /// ones above it.
    /// </summary>
    public static void Grass(Canvas on, Color color, int seed = 0)
    {
        Wash(on, color.Lit(-0.05f), 0.10f, seed);
        for (var i = 0; i < 49; i++)
        {
            // A jittered grid distributes the tufts evenly without a visible pattern.
            float x = (i % 7 + 0.25f + 0.5f * R(i, 0, seed)) / 7, y = (i / 7 + 0.2f + 0.6f * R(i, 1, seed)) / 7;
            var tall = 0.07f + 0.045f * R(i, 2, seed);
            var tone = color.Lit(-0.2f + 0.42f * R(i, 3, seed));
            // The shadow comes before the blades so that they stand on it. It scales with the tuft
            // and lies slightly to the right of its foot.
            on.Draw(Oval(x + 0.012f, y + tall * 0.42f, tall * 1.1f, tall * 0.34f), color.Lit(-0.42f).Fade(0.45f), 0.03f);
            // The blades fan out at 64, 90 and 116 degrees. The outer two are shorter and sit a
            // little lower, and the left one is lighter, as if lit from that side.
            for (var blade = -1; blade <= 1; blade++)
                on.Draw(Stroke(x + blade * tall * 0.27f, y + Math.Abs(blade) * tall * 0.16f, tall * (blade == 0 ? 1.1f : 0.85f), 0.022f,
                    90 + blade * 26, 0.008f * blade), blade < 0 ? tone.Lit(0.16f) : tone, 0, 0.004f, 0.012f);
        }
        on.Light(0.3f, 0.1f);
    }

    public static void Sand(Canvas on, Color color)
    {
        Wash(on, color, 0.08f, 5);
        // Ripples. The phase gains exactly 5 turns from p.Y = 0 to 1, and the sine of p.X returns
        // to its start, so the ridges meet at the borders. A factor that isn't whole in place of 5
        // would leave a visible seam.
        on.Raise(p => 0.010f * MathF.Sin((p.Y * 5 + 0.5f * MathF.Sin(p.X * MathF.Tau) * 0.35f + Noise.Soft(p, 3, 8) * 0.5f) * MathF.Tau));
        for (var i = 0; i < 26; i++)
            on.Draw(Disc(R(i, 0, 4), R(i, 1, 4), 0.006f + 0.007f * R(i, 2, 4)), color.Lit(i % 3 == 0 ? 0.5f : -0.3f).Fade(0.8f));
        on.Light(0.35f, 0.1f);
    }

    /// <summary>Broad threads that go over and under each other.</summary>
    public static void Fabric(Canvas on, Color color, int threads = 10)
    {
        Wash(on, color, 0.08f, threads);
        // The thread count must be even. Over and under alternate like a chessboard, and with an
        // odd count two threads of the same direction would meet at the border.
        for (var y = 0; y < threads; y++)
            for (var x = 0; x < threads; x++)
            {
                var flat = (x + y) % 2 == 0;
                float w = 1f / threads, cx = (x + 0.5f) * w, cy = (y + 0.5f) * w;
                // A thread is longer than its cell and narrower. With 10 threads the cell is 0.1
                // wide and the box 0.124 by 0.084, so each end reaches 0.012 into the neighbour
                // and hides the gap there.
                var thread = flat ? Box(cx - w * 0.62f, cy - w * 0.42f, w * 1.24f, w * 0.84f, w * 0.4f)
                    : Box(cx - w * 0.42f, cy - w * 0.62f, w * 0.84f, w * 1.24f, w * 0.4f);
                on.Draw(thread, color.Lit((flat ? 0.06f : -0.10f) + 0.08f * R(x, y, 3)), 0, 0.012f, w * 0.4f);
            }
        on.Light(0.42f, 0.45f);
    }

    /// <summary>Concrete slabs: smooth, with the marks of the boards and a few air holes.</summary>
    /// <param name="holes">0 for white concrete, which is also used for shirts: holes would look like dirt.</param>
    public static void Concrete(Canvas on, Color color, int seed, int holes = 7)
    {
        Wash(on, color, 0.10f, seed);
        Edge(on, 0.012f);
        // The negative height sinks the holes into the slab. Their centres keep at least 0.15 from
        // the sides and 0.2 from the top and bottom, away from the edge.
        for (var i = 0; i < holes; i++)
            on.Draw(Oval(0.15f + 0.7f * R(i, 0, seed), 0.2f + 0.6f * R(i, 1, seed), 0.014f + 0.02f * R(i, 2, seed), 0.014f),
                color.Lit(-0.28f), 0.004f, -0.006f, 0.01f);
        // The marks use columns 4 and 5 of the noise, because the holes already use 0 to 2 with
        // the same seed; sharing them would put marks on top of holes.
        for (var i = 0; i < 3; i++)
            on.Draw(Stroke(0.25f + 0.5f * R(i, 4, seed), 0.25f + 0.5f * R(i, 5, seed), 0.34f, 0.02f, -14, 0.02f),
                color.Lit(i == 0 ? 0.22f : -0.14f).Fade(0.7f), 0.012f);
        on.Light(0.55f, 0.4f);
    }

    /// <summary>Plaster, spread with a trowel in wide arcs.</summary>
    public static void Cement(Canvas on, Color color)
    {
        Wash(on, color, 0.08f, 33);
        for (var i = 0; i < 9; i++)
        {
            float x = (i % 3 + 0.2f + 0.6f * R(i, 0, 33)) / 3, y = (i / 3 + 0.4f + 0.6f * R(i, 1, 33)) / 3, from = -80 + 50 * R(i, 2, 33);
            // Four nested arcs make one sweep. The radius grows from 0.13 to 0.214 while the angle
            // shrinks from 95 to 65 degrees. The turn depends on i and not on line, which keeps
            // the four arcs parallel.
            for (var line = 0; line < 4; line++)
                on.Draw(Arc(x, y, 0.13f + line * 0.028f, 0.022f, from + line * 4, from + 95 - line * 6).Turn(360 * R(i, 4, 33), x, y),
                    color.Lit(line % 2 == 0 ? 0.16f : -0.08f).Fade(0.8f), 0.018f, 0.003f, 0.02f);
        }
        on.Light(0.5f, 0.3f);
    }

    /// <summary>
    /// The number of rows must be even: every second row is shifted by half a brick, and with an
    /// odd number two unshifted rows would meet at the border. A row must also be higher than the
    /// gap of 0.026, which allows up to 38 rows.
    /// </summary>
    public static void Bricks(Canvas on, Color brick, Color mortar, int seed, int rows = 4, int across = 2)
    {
        Wash(on, mortar, 0.12f, seed);
        float w = 1f / across, h = 1f / rows, gap = 0.026f;
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < across; i++)
            {
                var tone = brick.Lit(-0.17f + 0.33f * R(row, i, seed));
                // Half a gap on each side of a brick adds up to a full gap between neighbours,
                // also across the border. With the defaults, the second brick of an odd row starts
                // at 0.763 and ends at 1.237, so its end belongs at the left side.
                float x = (i + row % 2 * 0.5f) * w + gap / 2, y = row * h + gap / 2;
                on.Draw(Box(x, y, w - gap, h - gap, 0.028f), tone, 0, 0.022f, 0.026f);
                // The offsets on the seed give both scratches and the hole their own noise for the
                // same row and brick. Without them, their places would follow the brick's tone.
                on.Draw(Stroke(x + w * (0.3f + 0.3f * R(row, i, seed + 1)), y + h * 0.58f, w * 0.5f, 0.022f, -5, 0.012f),
                    tone.Lit(-0.22f).Fade(0.8f), 0.004f);
                on.Draw(Stroke(x + w * (0.35f + 0.3f * R(row, i, seed + 2)), y + h * 0.26f, w * 0.36f, 0.016f, -3, 0.006f),
                    tone.Lit(0.28f).Fade(0.8f), 0.004f);
                if (R(row, i, seed + 3) > 0.6f)
                    on.Draw(Disc(x + w * 0.8f, y + h * 0.6f, 0.018f), tone.Lit(-0.3f), 0.004f, -0.01f, 0.012f);
            }
        on.Light(0.55f, 0.4f);
    }

    public static void Planks(Canvas on, Color wood, int seed)
    {
        const int Planks = 4;
        // This dark ground stays visible as the joints between the planks.
        on.Fill(wood.Lit(-0.62f));
        for (var i = 0; i < Planks; i++)
        {
            var tone = wood.Lit(-0.14f + 0.26f * R(i, 0, seed));
            float h = 1f / Planks, y = i * h, cut = R(i, 1, seed);
            // One plank goes once around the image: it ends where it starts, with a joint between.
            on.Draw(Box(cut + 0.007f, y + 0.009f, 0.986f, h - 0.018f, 0.018f), tone, 0, 0.02f, 0.022f);
            // The grain lines lie at 0.2, 0.4, 0.6 and 0.8 of the plank's height, and the second
            // one is light between dark ones. Their bend goes either way, by at most 0.01.
            for (var grain = 0; grain < 4; grain++)
                on.Draw(Stroke(cut + 0.28f + 0.44f * R(i, grain, seed + 2), y + h * (0.2f + 0.2f * grain),
                    0.5f + 0.25f * R(i, grain, seed + 3), 0.014f,
                    0, 0.02f * (R(i, grain, seed + 4) - 0.5f)), tone.Lit(grain == 1 ? 0.25f : -0.3f).Fade(0.85f), 0.003f);
            // Planks 0 and 2 get a knot, built from the outside in: a patch, a ring and a dark
            // heart. It stays between 0.35 and 0.65 of the length after the cut, so the joint
            // doesn't run through it.
            if (i % 2 == 0)
            {
                float kx = cut + 0.35f + 0.3f * R(i, 5, seed), ky = y + h * 0.5f;
                on.Draw(Oval(kx, ky, 0.12f, 0.085f), tone.Lit(-0.1f), 0.006f);
                on.Draw(Oval(kx, ky, 0.10f, 0.07f).Outline(0.010f), tone.Lit(-0.34f), 0.003f);
                on.Draw(Oval(kx, ky, 0.045f, 0.032f), tone.Lit(-0.45f), 0.003f);
            }
            // One nail on each side of the joint, 0.045 away from it: 0.955 past the cut is the
            // same as 0.045 before it, one image further on.
            foreach (var side in (float[])[0.045f, 0.955f])
                on.Draw(Disc(cut + side, y + h / 2, 0.013f), wood.Lit(-0.68f), 0, 0.01f, 0.012f);
        }
        on.Light(0.5f, 0.35f);
    }

    /// <summary>Rough-hewn trunks side by side, with furrows along their whole length, like bark.</summary>
    public static void Timber(Canvas on, Color wood, int seed)
    {
        const int Ribs = 5;
        // Colour and relief both ask Rib for the same point, which keeps the furrows dark exactly
        // where they are deep.
        on.Each((p, _) =>
        {
            var (far, rib) = Rib(p);
            var tone = wood.Lit(-0.12f + 0.26f * Noise.At(rib, 0, seed) + 0.16f * (Noise.Rough(p, 4, seed) - 0.5f));
            // The furrow is fully dark up to 0.05 of a rib's width from its border and has the
            // full tone of the wood from 0.14.
            return wood.Lit(-0.55f).Mix(tone, Canvas.Smooth((far - 0.05f) / 0.09f));
        });
        on.Raise(p => 0.03f * Canvas.Dome(Rib(p).Far / 0.32f));
        // Three marks for each rib. Because 3 and 5 have no common factor, every rib gets one
        // light mark and two dark ones.
        for (var i = 0; i < 3 * Ribs; i++)
            on.Draw(Stroke((i % Ribs + 0.35f + 0.3f * R(i, 0, seed)) / Ribs, R(i, 1, seed), 0.16f + 0.2f * R(i, 2, seed),
                0.014f, 90, 0.012f),
                wood.Lit(i % 3 == 0 ? 0.3f : -0.38f).Fade(0.75f), 0.004f);
        on.Light(0.5f, 0.35f);

        // How far inside a rib a point is, in widths of a rib.
        (float Far, int Number) Rib(Vector2 p)
        {
            // The waves bend the ribs without breaking the tiling: both sines repeat after a whole
            // step in X or Y, so x grows by exactly Ribs from the left border to the right.
            var x = p.X * Ribs + 0.16f * MathF.Sin(p.Y * MathF.Tau) + 0.09f * MathF.Sin((2 * p.Y + p.X) * MathF.Tau);
            var number = (int)MathF.Floor(x);
            // The double remainder also wraps negative numbers. x = -0.1 at the left gives number
            // -1, which becomes rib 4 with Far 0.1, the same as x = 4.9 at the right. Otherwise
            // the two halves of that rib would differ in tone.
            return (0.5f - MathF.Abs(x - number - 0.5f), (number % Ribs + Ribs) % Ribs);
        }
    }

    public static void Cobbles(Canvas on, Color stone, Color joint, int columns, int rows, int seed, float disorder = 0.5f,
        float roundness = 0.3f)
    {
        // Noise.Stones tells how far a point is from the joint and which stone it is on. The
        // relief below must pass the same arguments, or the height would no longer match the drawn
        // stones.
        on.Each((p, _) =>
        {
            var (far, number) = Noise.Stones(p, columns, rows, seed, disorder);
            var tone = stone.Lit(-0.18f + 0.36f * Noise.At(number, 1, seed) + 0.12f * (Noise.Rough(p, 6, seed) - 0.5f));
            return joint.Mix(tone, Canvas.Smooth((far - 0.055f) / 0.03f));
        });
        // More rows mean smaller stones, so the height shrinks with them: 8 rows give 0.02. A
        // larger roundness stretches the slope further towards the middle of a stone. The number
        // of rows must not be zero.
        on.Raise(p => 0.16f / rows * Canvas.Dome((Noise.Stones(p, columns, rows, seed, disorder).Joint - 0.05f) / roundness));
        // There are as many scratches as stones, but they are spread over the whole image, so one
        // stone may get several and another none.
        for (var i = 0; i < columns * rows; i++)
            on.Draw(Stroke(R(i, 6, seed), R(i, 7, seed), 0.09f, 0.014f, -30 + 50 * R(i, 8, seed), 0.02f),
                stone.Lit(-0.3f).Fade(0.6f), 0.004f);
        on.Light(0.5f, 0.35f);
    }

    /// <summary>Square slabs with grass in the joints.</summary>
    public static void Slabs(Canvas on, Color slab, Color joint)
    {
        Wash(on, joint, 0.3f, 35);
        for (var i = 0; i < 8; i++)
        {
            var row = i / 2;
            // Two slabs to a row, and every second row is shifted by a quarter of the image. Slab
            // 7 is in row 3 at x = 0.75 and y = 0.75, and its right part continues at the left
            // border.
            float x = i % 2 * 0.5f + row % 2 * 0.25f, y = row * 0.25f;
            var tone = slab.Lit(-0.14f + 0.3f * R(i, 0, 35));
            on.Draw(Box(x + 0.02f, y + 0.02f, 0.46f, 0.21f, 0.045f), tone, 0, 0.02f, 0.03f);
            on.Draw(Stroke(x + 0.2f, y + 0.14f, 0.24f, 0.018f, -12, 0.02f), tone.Lit(-0.24f).Fade(0.8f), 0.004f);
            // Grass blades at the lower left corner, at 60, 90 and 120 degrees. They are drawn
            // after the slab so that they grow over its edge.
            for (var blade = 0; blade < 3; blade++)
                on.Draw(Stroke(x + 0.02f + 0.03f * blade, y + 0.24f - 0.006f * blade, 0.06f, 0.016f, 60 + 30 * blade),
                    joint.Lit(0.25f), 0, 0.006f, 0.01f);
        }
        on.Light(0.5f, 0.4f);
    }

    /// <summary>Glazed tiles, each with the reflection of a window.</summary>
    public static void Glazed(Canvas on, Color color, Color joint)
    {
        on.Fill(joint);
        for (var i = 0; i < 16; i++)
        {
            // The division i / 4 is done in whole numbers before the multiplication: tile 6 is at
            // x = 0.5 and y = 0.25. Each tile leaves 0.01 free on every side, which makes joints
            // of 0.02.
            float x = i % 4 * 0.25f, y = i / 4 * 0.25f;
            var tone = color.Lit(-0.12f + 0.24f * R(i, 0, 13));
            on.Draw(Box(x + 0.010f, y + 0.010f, 0.23f, 0.23f, 0.03f), tone, 0, 0.02f, 0.03f);
            // The reflection has the same place and angle on every tile, because they all face the
            // same window.
            on.Draw(Stroke(x + 0.095f, y + 0.085f, 0.13f, 0.028f, -45, -0.015f), tone.Lit(0.5f).Fade(0.8f), 0.006f);
        }
        on.Light(0.5f, 0.3f);
    }

    /// <summary>
    /// Each colour is laid over the result of the ones before it, so the last one is never covered.
    /// Without any spots, the plain ground remains.
    /// </summary>
    public static void Camouflage(Canvas on, Color ground, params Color[] spots)
    {
        on.Fill(ground);
        for (var i = 0; i < spots.Length; i++)
        {
            // Each colour uses two seeds, seed and seed + 1. Steps of 9 keep them apart: 70 and
            // 71, then 79 and 80. With shared seeds, the spots would lie on top of each other.
            var (spot, seed) = (spots[i], 70 + i * 9);
            // Large shapes count for three quarters and small ones roughen the outline. A spot
            // begins where the sum passes 0.57 and is opaque from 0.595; the factor 40 makes the
            // border this sharp.
            on.Each((p, was) => was.Mix(spot,
                Canvas.Smooth((Noise.Soft(p, 4, seed) * 0.75f + Noise.Soft(p, 8, seed + 1) * 0.25f - 0.57f) * 40)));
        }
        Edge(on, 0.006f);
        on.Light(0.35f, 0.2f);
    }

    public static void Zigzag(Canvas on, Color one, Color other)
    {
        on.Each((p, _) =>
        {
            var wave = Math.Abs(p.X * 4 % 1 - 0.5f) * 0.36f;
            var band = (p.Y + wave) * 4 % 1;
            // The second colour takes the middle half of each band. At band = 0.25 the argument is
            // 0.5, halfway through the transition, so both colours get the same width.
            return one.Mix(other, Canvas.Smooth((0.25f - Math.Abs(band - 0.5f)) * 25 + 0.5f));
        });
        // Repeats the formula for wave and band from above, so that the second colour stands out
        // in relief. Change both together, or the relief slips off the stripes.
        on.Raise(p => 0.012f * Canvas.Dome((0.25f - Math.Abs((p.Y + Math.Abs(p.X * 4 % 1 - 0.5f) * 0.36f) * 4 % 1 - 0.5f)) * 8));
        on.Light(0.5f, 0.3f);
    }

    /// <summary>Sheet metal with raised treads.</summary>
    public static void TreadPlate(Canvas on, Color color)
    {
        Wash(on, color, 0.1f, 40);
        // Six is even, so the treads also alternate between 45 and -45 degrees across the border.
        for (var y = 0; y < 6; y++)
            for (var x = 0; x < 6; x++)
                on.Draw(Stroke((x + 0.5f) / 6, (y + 0.5f) / 6, 0.16f, 0.055f, (x + y) % 2 == 0 ? 45 : -45),
                    color.Lit(0.18f), 0, 0.022f, 0.022f);
        on.Light(0.75f, 0.4f);
    }

    /// <summary>A brushed plate with a rivet in each corner.</summary>
    public static void MetalPlate(Canvas on, Color color)
    {
        // The sine makes one broad diagonal sheen that continues over the border. The cast cuts
        // the height into 62 rows, each with a single brightness along its whole width, like the
        // lines of a brush.
        on.Each((p, _) => color.Lit(0.20f * MathF.Sin((p.X + p.Y) * MathF.Tau) + 0.10f * (Noise.At((int)(p.Y * 62), 0, 41) - 0.5f)));
        Edge(on, 0.02f);
        Rivets(on, color, 0, 0, 1, 1);
        on.Light(0.6f, 0.4f);
    }

    /// <summary>Mismatched plates, riveted over one another.</summary>
    public static void Scraps(Canvas on, Color color, Color rust)
    {
        // The order of the list is the order of stacking: a later plate covers the earlier ones,
        // including their rivets. Plates with negative coordinates reach over the border to the
        // opposite side.
        Wash(on, color.Lit(-0.4f), 0.2f, 50);
        (float X, float Y, float W, float H, Color Tone)[] plates =
        [
            (0.02f, 0.03f, 0.56f, 0.44f, color), (0.54f, -0.08f, 0.50f, 0.40f, rust), (0.48f, 0.30f, 0.34f, 0.52f, color.Lit(0.25f)),
            (-0.20f, 0.45f, 0.46f, 0.50f, rust.Mix(color, 0.55f)), (0.22f, 0.55f, 0.40f, 0.38f, color.Lit(-0.18f)),
        ];
        foreach (var (x, y, w, h, tone) in plates)
        {
            on.Draw(Box(x + 0.012f, y + 0.016f, w, h, 0.02f), Color.Black.Fade(0.4f), 0.03f);
            on.Draw(Box(x, y, w, h, 0.02f), tone, 0, 0.02f, 0.014f);
            on.Draw(Stroke(x + w * 0.5f, y + h * 0.6f, w * 0.6f, 0.022f, -35, 0.02f), tone.Lit(-0.22f).Fade(0.8f), 0.006f);
            on.Draw(Stroke(x + w * 0.42f, y + h * 0.42f, w * 0.5f, 0.014f, -35, 0.01f), tone.Lit(0.35f).Fade(0.8f), 0.006f);
            Rivets(on, tone, x, y, w, h, 0.05f, 0.016f);
        }
        on.Light(0.6f, 0.3f);
    }

    /// <summary>Glowing lines in dark glass.</summary>
    public static void Grid(Canvas on, Color line, Color ground)
    {
        Wash(on, ground, 0.1f, 45);
        for (var i = 0; i < 16; i++)
            on.Draw(Box(i % 4 * 0.25f + 0.02f, i / 4 * 0.25f + 0.02f, 0.21f, 0.21f, 0.03f),
                ground.Lit(0.08f + 0.08f * R(i, 0, 45)), 0, 0.008f, 0.02f);
        // Light comes before the lines here, so that they keep their full colour and aren't shaded
        // like a surface.
        on.Light(0.5f, 0);
        // Three passes: a wide faint halo, the line itself and a thin bright core. The passes are
        // the outer loop, because otherwise the halo of one line would cover the core of another
        // where they cross.
        foreach (var (width, soft, strength) in ((float, float, float)[])[(0.03f, 0.09f, 0.6f), (0.022f, 0, 1), (0.006f, 0.01f, 0.7f)])
            for (var i = 0; i < 4; i++)
            {
                var tone = (width < 0.01f ? line.Lit(0.7f) : line).Fade(strength);
                on.Draw(Box(-0.1f, i * 0.25f - width / 2, 1.2f, width), tone, soft);
                on.Draw(Box(i * 0.25f - width / 2, -0.1f, width, 1.2f), tone, soft);
            }
    }

    public static void Circuit(Canvas on, Color board, Color trace, Color gold)
    {
        Wash(on, board, 0.1f, 47);
        // Each array holds x and y in turn. The trace that starts at x = -0.1 meets the one that
        // starts at 0.9, since both are the same point of a repeating image. The pair at y = -0.1
        // and 0.9 joins in the same way.
        float[][] traces =
        [
            [-0.1f, 0.14f, 0.22f, 0.14f, 0.34f, 0.26f, 0.34f, 0.36f], [0.9f, 0.14f, 0.72f, 0.14f, 0.62f, 0.24f, 0.62f, 0.36f],
            [0.48f, -0.1f, 0.48f, 0.36f], [0.48f, 0.9f, 0.48f, 0.64f], [0.36f, 0.48f, 0.2f, 0.48f, 0.12f, 0.56f, 0.12f, 0.74f],
            [0.64f, 0.44f, 0.8f, 0.44f, 0.88f, 0.36f, 0.88f, 0.28f], [0.64f, 0.56f, 0.76f, 0.56f, 0.86f, 0.66f, 0.86f, 0.8f],
            [0.34f, 0.64f, 0.34f, 0.74f, 0.24f, 0.86f], [0.62f, 0.64f, 0.62f, 0.78f, 0.7f, 0.86f],
        ];
        foreach (var points in traces)
            on.Draw(Line(0.03f, points), trace, 0, 0.008f, 0.014f);
        // The first five pads cover the outer ends of traces, so their coordinates must follow any
        // change to the table above. The sixth stands alone.
        foreach (var (x, y) in ((float, float)[])[(0.12f, 0.74f), (0.88f, 0.28f), (0.86f, 0.8f), (0.24f, 0.86f), (0.7f, 0.86f),
            (0.14f, 0.3f)])
        {
            on.Draw(Disc(x, y, 0.042f), gold, 0, 0.012f, 0.02f);
            on.Draw(Disc(x, y, 0.017f), board.Lit(-0.5f), 0.004f);
        }
        // The chip is drawn after the traces to hide their inner ends, which all lie between 0.34
        // and 0.66.
        on.Draw(Box(0.34f, 0.34f, 0.32f, 0.32f, 0.02f), "#1C2230", 0, 0.03f, 0.02f);
        on.Draw(Disc(0.41f, 0.41f, 0.02f), "#5B6880", 0.004f);
        on.Draw(Stroke(0.53f, 0.52f, 0.2f, 0.024f, -45), "#4A566E", 0.008f);
        on.Light(0.55f, 0.4f);
    }

    /// <summary>Round spots, evenly distributed, each a little different.</summary>
    public static void Spots(Canvas on, Color ground, Color spot, float size, int seed, float raise = 0.02f)
    {
        Wash(on, ground, 0.12f, seed);
        for (var i = 0; i < 16; i++)
        {
            // Every second row is shifted by half a cell. For i = 5 the centre lies between 0.4625
            // and 0.5125 instead of 0.3375 and 0.3875.
            float x = (i % 4 + 0.35f + i / 4 % 2 * 0.5f + 0.2f * R(i, 0, seed)) / 4, y = (i / 4 + 0.4f + 0.2f * R(i, 1, seed)) / 4;
            // Full and half size alternate like a chessboard, and each varies by up to a tenth.
            var wide = size * ((i + i / 4) % 2 == 0 ? 1 : 0.5f) * (0.9f + 0.2f * R(i, 2, seed));
            on.Draw(Oval(x, y, wide * 1.15f, wide), spot.Lit(-0.08f + 0.12f * R(i, 3, seed)), 0.004f, raise, wide * 0.4f);
        }
        on.Light(0.5f, 0.4f);
    }

    public static void Gift(Canvas on, Color paper, Color stripe, Color star)
    {
        // Four diagonal stripes. The sum of X and Y times a whole number keeps them continuous
        // over both borders.
        on.Each((p, _) => paper.Mix(stripe, Canvas.Smooth((0.22f - Math.Abs((p.X + p.Y) * 4 % 1 - 0.5f)) * 20)));
        for (var i = 0; i < 8; i++)
        {
            // Two stars to a row, with every second row shifted by a quarter: star 3 is at x =
            // 0.875 and y = 0.375.
            float x = i % 2 * 0.5f + i / 2 % 2 * 0.25f + 0.125f, y = i / 2 * 0.25f + 0.125f;
            on.Draw(Star(x, y, 5, 0.082f, 0.038f).Grow(0.008f).Turn(R(i, 0, 52) * 40 - 20, x, y), star, 0, 0.014f, 0.02f);
        }
        on.Light(0.5f, 0.4f);
    }

    public static void Ice(Canvas on, Color color, Color gleam, int cracks, int seed)
    {
        on.Each((p, _) => color.Lit(0.3f * (Noise.Rough(p, 3, seed) - 0.5f)).Mix(gleam,
            0.5f * Canvas.Smooth((0.16f - Math.Abs(((p.X + p.Y) * 2 + 0.2f * Noise.Soft(p, 3, seed)) % 1 - 0.5f)) * 9)));
        for (var i = 0; i < 6; i++)
            on.Draw(Stroke(R(i, 0, seed), R(i, 1, seed), 0.2f + 0.2f * R(i, 2, seed), 0.02f, -45, 0.005f), gleam.Fade(0.9f), 0.004f);
        // The number of cracks is the number of pieces along each side; zero leaves the ice whole.
        // This pass starts from the existing colour, so the gleam stays visible in each piece.
        if (cracks > 0)
            on.Each((p, was) =>
            {
                var (joint, stone) = Noise.Stones(p, cracks, cracks, seed, 0.95f);
                var tone = was.Lit(0.22f * (Noise.At(stone, 2, seed) - 0.5f));
                // A bright rim reaches 0.075 from the joint. The dark line in the next step
                // reaches only 0.035 and must come second, or the rim would paint over it.
                tone = tone.Mix(gleam, Canvas.Smooth((0.075f - joint) / 0.03f));
                return tone.Mix(color.Lit(-0.55f), Canvas.Smooth((0.035f - joint) / 0.02f));
            });
        Edge(on, 0.008f);
        on.Light(0.5f, 0.2f);
    }

    /// <summary>A crust that is broken into plates, with a glow between them.</summary>
    public static void Molten(Canvas on, Color crust, Color glow, Color heart, int plates, int seed)
    {
        on.Each((p, _) =>
        {
            // Shifts the point before looking up its plate, which makes the borders of the plates
            // wavy. Each axis has its own seed, as one seed for both would push every point along
            // the same diagonal.
            var drift = new Vector2(Noise.Soft(p, 5, seed + 5), Noise.Soft(p, 5, seed + 6)) * 0.09f;
            var (joint, stone) = Noise.Stones(p + drift, plates, plates, seed, 0.85f);
            // Some plates have only just cooled.
            var plate = crust.Mix(glow, 0.35f * Canvas.Smooth(Noise.At(stone, 3, seed) * 1.6f - 0.6f));
            // The width of the gap varies from place to place between 0.02 and 0.14. The glow
            // begins 0.13 outside it and the heart at its border, so narrow gaps never reach the
            // full heart colour.
            var open = 0.02f + 0.12f * Noise.Soft(p, 4, seed + 7);
            var tone = plate.Lit(0.10f * Canvas.Smooth((joint - 0.3f) * 5)).Mix(glow, Canvas.Smooth((open + 0.13f - joint) / 0.15f));
            return tone.Mix(heart, Canvas.Smooth((open - joint) / 0.12f));
        });
    }

    /// <summary>Thick liquid with bubbles.</summary>
    public static void Bubbling(Canvas on, Color liquid, Color bubble, int seed, int count = 13)
    {
        on.Each((p, _) => liquid.Lit(0.5f * (Noise.Soft(p + new Vector2(0.12f * Noise.Soft(p, 3, seed)), 4, seed + 1) - 0.55f)));
        on.Raise(p => 0.03f * Noise.Soft(p, 4, seed + 1));
        for (var i = 0; i < count; i++)
        {
            // A grid of four columns with shifted odd rows. 16 bubbles fill it; the default of 13
            // leaves a single one in the last row, and from the 17th on the rows continue below
            // the border.
            float x = (i % 4 + 0.2f + i / 4 % 2 * 0.5f + 0.5f * R(i, 0, seed)) / 4, y = (i / 4 + 0.25f + 0.5f * R(i, 1, seed)) / 4;
            // The product of two noise values makes small bubbles more common than large ones.
            // Bubbles 0, 5 and 10 and so on get an extra 0.03.
            var size = 0.025f + 0.05f * R(i, 2, seed) * R(i, 3, seed) + (i % 5 == 0 ? 0.03f : 0);
            on.Draw(Disc(x + 0.006f, y + 0.012f, size * 1.12f), liquid.Lit(-0.45f).Fade(0.6f), 0.02f);
            on.Draw(Disc(x, y, size), bubble, 0.004f, 0.03f, size);
            on.Draw(Disc(x - size * 0.35f, y - size * 0.4f, size * 0.24f), bubble.Lit(0.85f), 0.006f);
        }
        on.Light(0.45f, 0.2f);
    }

    public static void Clouds(Canvas on, Color sky, Color cloud)
    {
        Wash(on, sky, 0.1f, 55);
        (float X, float Y, float Size)[] heaps = [(0.25f, 0.28f, 1), (0.75f, 0.55f, 1.15f), (0.3f, 0.86f, 0.8f), (0.85f, 0.06f, 0.7f)];
        foreach (var (x, y, size) in heaps)
        {
            var puffs = ((float X, float Y, float R)[])[(-0.15f, 0.03f, 0.075f), (-0.05f, -0.03f, 0.11f), (0.08f, -0.01f, 0.095f),
                (0.18f, 0.04f, 0.06f), (0.02f, 0.05f, 0.09f)];
            // All shaded undersides of a heap come before its white puffs. In a single loop, the
            // shade of one puff would fall on the white of its neighbour.
            foreach (var (dx, dy, r) in puffs)
                on.Draw(Disc(x + dx * size, y + (dy + 0.028f) * size, r * size), sky.Mix(cloud, 0.45f), 0.02f);
            foreach (var (dx, dy, r) in puffs)
                on.Draw(Disc(x + dx * size, y + dy * size, r * size), cloud, 0.02f, 0.012f, r * size);
        }
        on.Light(0.12f, 0.06f);
    }

    /// <summary>Rubber with rings that suggest jumping.</summary>
    public static void Rings(Canvas on, Color rubber, Color ring, int tips)
    {
        Wash(on, rubber, 0.08f, 27);
        Edge(on, 0.025f);
        // The star is filled to its centre, so the disc on it must have the colour of the rubber
        // to show. The plain ring has a hole that already shows rubber, so there the two inner
        // discs swap colours.
        if (tips > 0)
            on.Draw(Star(0.5f, 0.5f, tips, 0.45f, 0.31f).Grow(0.012f), ring, 0, 0.02f, 0.03f);
        else
            on.Draw(Disc(0.5f, 0.5f, 0.40f) - Disc(0.5f, 0.5f, 0.31f), ring, 0, 0.02f, 0.03f);
        on.Draw(Disc(0.5f, 0.5f, 0.225f), tips > 0 ? rubber : ring, 0, 0.03f, 0.09f);
        on.Draw(Disc(0.5f, 0.5f, 0.105f), tips > 0 ? ring : rubber, 0, 0.03f, 0.06f);
        on.Light(0.5f, 0.35f);
    }

    /// <summary>Arrows that point up a wall.</summary>
    public static void Climbing(Canvas on, Color ground, Color arrow)
    {
        Wash(on, ground, 0.1f, 29);
        Edge(on, 0.014f);
        for (var i = 0; i < 3; i++)
        {
            var y = 0.30f + i * 0.27f;
            // Y grows downwards, so the tip at y - 0.19 points up. The six points go along the
            // upper edge and back along the lower one. The tips are at about 0.11, 0.38 and 0.65,
            // each arrow darker than the one above.
            on.Draw(Polygon(0.12f, y, 0.5f, y - 0.19f, 0.88f, y, 0.88f, y + 0.13f, 0.5f, y - 0.06f, 0.12f,
                y + 0.13f).Scale(0.94f).Grow(0.01f),
                arrow.Lit(0.1f - 0.12f * i), 0, 0.022f, 0.025f);
        }
        on.Light(0.5f, 0.4f);
    }

    /// <summary>A block that looks ready to fall apart. More bands make it look more stable.</summary>
    public static void Cracked(Canvas on, Color stone, int bands, int seed)
    {
        on.Each((p, _) =>
        {
            var (joint, number) = Noise.Stones(p, 3, 3, seed, 0.95f);
            return stone.Lit(-0.12f + 0.28f * Noise.At(number, 4, seed) + 0.1f * (Noise.Rough(p, 5, seed) - 0.5f)).Mix(stone.Lit(-0.72f),
                Canvas.Smooth((0.05f - joint) / 0.025f));
        });
        // Same arguments for Noise.Stones as in the colours above, so that the sunken parts follow
        // the dark cracks.
        on.Raise(p => 0.03f * Canvas.Dome((Noise.Stones(p, 3, 3, seed, 0.95f).Joint - 0.03f) / 0.12f));
        for (var i = 0; i < 7; i++)
            on.Draw(Stroke(R(i, 0, seed), R(i, 1, seed), 0.13f, 0.014f, 100 * R(i, 2, seed), 0.02f), stone.Lit(-0.4f).Fade(0.7f), 0.003f);
        Color iron = "#5A6478";
        for (var i = 0; i < bands; i++)
        {
            // Centres the bands in equal parts of the height, where 0.055 is half of a band: two
            // bands start at 0.195 and 0.695. With zero bands the loop doesn't run and the stone
            // stays bare.
            var y = (i + 0.5f) / bands - 0.055f;
            on.Draw(Box(-0.1f, y + 0.012f, 1.2f, 0.12f), Color.Black.Fade(0.35f), 0.02f);
            on.Draw(Box(-0.1f, y, 1.2f, 0.11f), iron, 0, 0.02f, 0.016f);
            for (var rivet = 0; rivet < 4; rivet++)
                on.Draw(Disc(rivet * 0.25f + 0.125f, y + 0.055f, 0.022f), iron.Lit(0.35f), 0, 0.018f, 0.02f);
        }
        on.Light(0.5f, 0.4f);
    }

    /// <summary>
    /// The corner and size are those of the plate. i % 2 chooses left or right and i / 2 top or
    /// bottom. The inset must stay below half the width and height, or the rivets change sides.
    /// </summary>
    static void Rivets(Canvas on, Color color, float x, float y, float w, float h, float inset = 0.1f, float size = 0.03f)
    {
        for (var i = 0; i < 4; i++)
            on.Draw(Disc(x + (i % 2 == 0 ? inset : w - inset), y + (i / 2 == 0 ? inset : h - inset), size),
                color.Lit(0.2f), 0, size * 0.8f, size);
    }

    /// <summary>The base coat: one hue with small variations in brightness.</summary>
    static void Wash(Canvas on, Color color, float unevenness, int seed) =>
        on.Each((p, _) => color.Lit(unevenness * 2 * (Noise.Rough(p, 3, seed) - 0.5f)));

    /// <summary>The soft border between two squares.</summary>
    static void Edge(Canvas on, float deep = 0.009f) =>
        on.Raise(p => deep * Canvas.Dome(Math.Min(Math.Min(p.X, 1 - p.X), Math.Min(p.Y, 1 - p.Y)) / 0.05f));

    /// <summary>
    /// The first number is the item, the second one of its properties. The offset of 1000 separates
    /// these values from direct calls to Noise.At with the same seed, such as those for the tone of
    /// each stone.
    /// </summary>
    static float R(int a, int b, int seed) => Noise.At(a, b, seed + 1000);
}
