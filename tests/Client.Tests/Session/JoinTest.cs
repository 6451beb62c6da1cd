using System.Text;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

public sealed class JoinTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("One", QBGameMode.Play, typeof(QBLocalPlayerRegistered))]
    [InlineData(null, QBGameMode.Play, typeof(QBLocalPlayerTourist))]
    [InlineData("One", QBGameMode.Edit, typeof(QBLocalPlayerBuilder))]
    [InlineData("One", QBGameMode.CharacterEditor, typeof(QBLocalPlayerBuilder))]
    public void Join_AnyMode_EntersWorld(string? player, QBGameMode mode, Type expected)
    {
        run.Join(player, mode);
        run.Until(() => QBGameControllerBase.IsInitialized);

        Assert.IsType(expected, QBGameControllerBase.LocalPlayer);
        Assert.True(QBGameControllerBase.LocalPlayer.IsReady);
        Assert.NotNull(QBGameControllerBase.WOCM.RootGroup);
        Assert.Equal(mode == QBGameMode.Play, QBGameControllerBase.IsPlaying);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Screenshot_RequestedTwice_IsTakenOnce()
    {
        run.Join();
        run.Frames(2);
        var pictures = new List<byte[]>();
        QBGameControllerBase.Game.GeneratePlanetScreenShot(pictures.Add);
        QBGameControllerBase.Game.GeneratePlanetScreenShot(pictures.Add);
        Assert.Contains("Texture is being generated", Assert.Single(run.TakeErrors()));
        run.Until(() => !GenerateTextureData.IsCreatingScreenShot);
        Assert.Equal("PNG", Encoding.ASCII.GetString(Assert.Single(pictures), 1, 3));
        Assert.Empty(run.TakeErrors());
    }
}
