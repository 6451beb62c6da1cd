/*
 * Checks that stored preferences and asset files survive restarts, damage and disk errors, and
 * that wave files of several formats are decoded. Every test gets its own temporary folder, which
 * is registered with Folders and deleted at the end. Forget stands for a restart: it drops the
 * values in memory, so that the next read comes from the file.
 */
namespace Pavuro.Engine.Tests;

public sealed class StorageTest : EngineTest
{
    readonly string folder = Directory.CreateTempSubdirectory("pavuro").FullName;

    public StorageTest() => Folders.Use(folder);

    public override void Dispose()
    {
        Directory.Delete(folder, true);
        base.Dispose();
    }

    [Fact]
    public void Preferences_RestartOrDiskError_KeepValues()
    {
        Preferences.SetInt("serverIndex", 3);
        Preferences.SetString("name", "Zoë \"9\"");
        Assert.True(Preferences.Save());
        Preferences.SetInt("serverIndex", 4);
        Preferences.Forget();
        // The 4 was set but not saved, so the file still yields 3.
        Assert.Equal((3, "Zoë \"9\""), (Preferences.GetInt("serverIndex"), Preferences.GetString("name")));
        // A value of another type is treated like a missing one: the caller's default is returned,
        // or an empty string.
        Assert.Equal((7, ""), (Preferences.GetInt("name", 7), Preferences.GetString("serverIndex")));
        Assert.False(Preferences.Has("other"));
        Assert.Empty(Errors);

        // JSON that breaks off in the middle yields default values and one reported error, not an
        // exception.
        File.WriteAllText(Path.Combine(folder, "preferences.json"), "{ \"serverIndex\": ");
        Preferences.Forget();
        Assert.Equal(0, Preferences.GetInt("serverIndex"));
        Assert.Single(Errors);

        // On Unix, no folder can exist below a device file, so saving fails. The value stays
        // available in memory, and the failure is the second error.
        Folders.Use("/dev/null/nowhere");
        Preferences.SetInt("a", 1);
        Assert.False(Preferences.Save());
        Assert.Equal((2, 1), (Errors.Count, Preferences.GetInt("a")));
    }

    [Fact]
    public void Assets_MissingOrBroken_AreReplaced()
    {
        string before = Assets.Folder;
        Assets.Folder = folder;
        try
        {
            Directory.CreateDirectory(Path.Combine(folder, "sounds"));
            File.WriteAllText(Path.Combine(folder, "sounds", "bad.wav"), "RIFF....WAVEdata");
            var picture = Assets.Texture("nowhere/test");
            Assert.True(picture.Width > 0);
            // A repeated request returns the same replacement and reports nothing more, which
            // leaves one error for the picture and one for the sound.
            Assert.Same(picture, Assets.Texture("nowhere/test"));
            Assert.True(Assets.Sound("bad").SampleCount > 0);
            Assert.Equal(2, Errors.Count);
        }
        finally
        {
            Assets.Folder = before;
        }
    }

    [Fact]
    public async Task ReadSounds_FileDeletedLater_SoundStillPlays()
    {
        string before = Assets.Folder, file = Path.Combine(folder, "sounds", "good.wav");
        Assets.Folder = folder;
        try
        {
            Directory.CreateDirectory(Path.Combine(folder, "sounds"));
            File.Copy(Path.Combine(before, "sounds", "world", "coin.wav"), file);
            var sound = Assets.Sound("good");
            // Once this is awaited, the samples must be in memory, because the file is deleted
            // before the sound's length is read.
            await Assets.ReadSounds();
            File.Delete(file);
            Assert.True(sound.Length > 0.1f);
            Assert.Empty(Errors);
        }
        finally
        {
            Assets.Folder = before;
        }
    }

    /// <summary>
    /// Each row has one sample for each of two channels. 8-bit data is unsigned: 128 is silence and
    /// 255 becomes 127 * 256 = 32512. With 24 bits, the lowest byte is dropped. The floats are
    /// -0.5, which becomes -16383, and 2, which is limited to 32767.
    /// </summary>
    [Theory]
    [InlineData(1, 8, new byte[] { 128, 255 }, new short[] { 0, 32512 })]
    [InlineData(1, 16, new byte[] { 1, 2, 0xff, 0xff }, new short[] { 0x201, -1 })]
    [InlineData(1, 24, new byte[] { 9, 1, 2, 9, 0xff, 0xff }, new short[] { 0x201, -1 })]
    [InlineData(3, 32, new byte[] { 0, 0, 0, 0xbf, 0, 0, 0, 0x40 }, new short[] { -16383, 32767 })]
    public void WaveFile_AnySupportedFormat_IsRead(ushort kind, ushort bits, byte[] data, short[] expected)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        // Before the format comes an unknown chunk with a length of 1. Chunks are padded to even
        // lengths, so the reader has to skip its byte and the padding.
        writer.Write("RIFF\0\0\0\0WAVEodd \x01\0\0\0x\0fmt \x10\0\0\0"u8);
        writer.Write(kind);
        writer.Write((ushort)2);
        writer.Write(8000);
        // Byte rate and block size are zero, so the reader has to work out the frame size from
        // channels and bits.
        writer.Write(0);
        writer.Write((ushort)0);
        writer.Write(bits);
        writer.Write("data"u8);
        // The stated length exceeds the file, so the reader has to stop at the end of the data.
        writer.Write(0xffffffffu);
        writer.Write(data);
        var clip = WaveFile.Read(file.ToArray());
        Assert.Equal((2, 8000, 1), (clip.Channels, clip.Frequency, clip.SampleCount));
        Assert.Equal(expected, clip.Samples);
    }
}
