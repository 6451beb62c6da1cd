/*
 * Records a game's sound twice, first muted and then audible, and examines the files that `record`
 * leaves in the test's folder: a .wav with the samples and a .txt that names the sounds played.
 */
using System.Runtime.InteropServices;

namespace Pavuro.Game.Tests.Avatars;

/// <summary>The sounds of a player.</summary>
public sealed class SoundTest : StageFixture
{
    [Fact]
    public async Task PlayerSounds_DamageAndMute_ArePlayedUnlessMuted()
    {
        // Damage while muted gives the silent recording something to suppress. The later steps
        // trigger the star, a wound, an explosion and a death, one for each name expected below.
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            press Escape
            click "Sound"
            until 0.3 s
            record silent
            hurt 10
            until 0.5 s
            record heard
            click "Sound"
            press Escape
            stand 8 6.2 12 0          # where a star floats
            until 0.7 s
            hurt 30
            look 0 20
            explode
            hurt 300
            until dead
            until 0.5 s
            leave
            """);
        Assert.True(code == 0, output);
        string heard = File.ReadAllText(Path.Combine(Folder, "heard.txt"));
        Assert.All(["world/star", "player/hurt", "world/explosion", "player/death"], sound => Assert.Contains(sound, heard));
        Assert.True(Loudest("heard") > 0.1f, heard);
        Assert.Equal(0, Loudest("silent"), 0.001f);

        // Skips the 44 bytes of the WAV header and reads the rest as 32-bit floats. The absolute
        // value lets negative peaks count.
        float Loudest(string name) => MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(Path.Combine(Folder, name + ".wav")).AsSpan(44))
            .ToArray().Max(MathF.Abs);
    }
}
