using Pavuro.Engine;
using Pavuro.Stage;

namespace Pavuro.Game.Tests;

/// <summary>The real window, as players see it, compared with off-screen rendering.</summary>
public sealed class WindowTest : StageFixture
{
    const int Width = 640, Height = 360;

    /// <summary>
    /// With real keys, clicks and mouse movement: a link, the selection box, a ghost, an object that is being placed, and the player's own
    /// back close to the camera. The last two are transparent.
    /// </summary>
    [Fact]
    public async Task Window_RealInput_ShowsSameImagesAsOffScreen()
    {
        try
        {
            VirtualScreen.Open().Dispose();
        }
        catch (StageException missing)
        {
            Assert.Skip(missing.Message);
        }
        const string Script = """
            join showroom edit as One
            until playing
            haste 3
            create "Ghost" -13 2 160
            stand -15 5 156 0
            down MouseRight
            look 0 35
            up MouseRight
            point at "UseLever"
            press MouseLeft
            until 1 s
            shot selected
            press Escape
            press I
            until 1 s
            press Down 2
            press Return
            until inserting
            point 320 180
            until 2 s
            shot inserted
            press Escape
            until 1 s
            press P
            until standing
            stand 0 2 8 0             # away from the ghost
            look 0 -60
            until 2 s
            shot close
            leave
            """;
        const string Window = "window";
        foreach (var (code, output) in await Task.WhenAll(Play($"{Width}x{Height}", [Script]),
            Play($"{Width}x{Height}", [Script], Window)))
            Assert.True(code == 0, output);
        // Breathing avatars never look exactly the same.
        Assert.All([("selected", 10), ("inserted", 10), ("close", 200)], ((string Picture, int Max) seen) =>
            Assert.InRange(CountDifferences(Read(Folder, seen.Picture), Read(Path.Combine(Folder, Window), seen.Picture)), 0, seen.Max));

        static Texture Read(string folder, string picture) => Texture.Decode(File.ReadAllBytes(Path.Combine(folder, picture + ".png")))!;
    }

    /// <summary>Returns how many of 576 small squares in the middle have a different color.</summary>
    static int CountDifferences(Texture one, Texture other)
    {
        const int Side = 10, Slack = 8;
        int different = 0;
        for (int bottom = Height / 4; bottom < Height * 3 / 4; bottom += Side)
            for (int left = Width / 4; left < Width * 3 / 4; left += Side)
            {
                int[] change = new int[3];
                for (int i = 0; i < Side * Side; i++)
                    for (int part = 0, at = ((bottom + i / Side) * Width + left + i % Side) * 4; part < change.Length; part++, at++)
                        change[part] += one.Pixels[at] - other.Pixels[at];
                if (change.Max(Math.Abs) > Slack * Side * Side)
                    different++;
            }
        return different;
    }
}
