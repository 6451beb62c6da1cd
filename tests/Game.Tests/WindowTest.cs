using Pavuro.Engine;
using Pavuro.Stage;

namespace Pavuro.Game.Tests;

/// <summary>Images as players see them, in a window and with a GPU, compared with off-screen software rendering.</summary>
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
        // Breathing avatars never look exactly the same.
        await Compare(Script, [("selected", 10), ("inserted", 10), ("close", 200)], "--window");
    }

    /// <summary>A village in sunlight with shadows, and by the light of its lanterns.</summary>
    [Fact]
    public Task Gpu_IslandByDayAndNight_ShowsSameImagesAsSoftware() => Compare("""
        join sample play as One
        until playing
        theme Candy
        hour 35
        view 0 14 -86 0 12
        until 1 s
        shot day
        hour 97
        view 3 10 -96 -8 8
        until 1 s
        shot night
        leave
        """, [("day", 30), ("night", 30)]);

    /// <summary>Plays a script with a GPU and these options, and at the same time off screen with software rendering.</summary>
    /// <param name="pictures">Its images, and how many of 576 small squares in the middle may have a different color.</param>
    async Task Compare(string script, (string Name, int Max)[] pictures, params string[] options)
    {
        const string Software = "software";
        foreach (var (code, output) in await Task.WhenAll(Play($"{Width}x{Height}", [script], "", ["--gpu", "yes", .. options]),
            Play($"{Width}x{Height}", [script], Software, "--gpu", "no")))
            Assert.True(code == 0, output);
        Assert.All(pictures, picture => Assert.InRange(CountDifferences(Read(picture.Name), Read(Path.Combine(Software, picture.Name))),
            0, picture.Max));

        Texture Read(string picture) => Texture.Decode(File.ReadAllBytes(Path.Combine(Folder, picture + ".png")))!;
    }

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
