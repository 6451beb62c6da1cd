using Pavuro.Client.Session;
using Pavuro.Engine;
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
    public void EveryModeLeadsIntoTheWorld(string? player, QBGameMode mode, Type expected)
    {
        run.Join(player, mode);
        run.Until(() => QBGameControllerBase.IsInitialized);

        Assert.IsType(expected, QBGameControllerBase.LocalPlayer);
        Assert.True(QBGameControllerBase.LocalPlayer.IsReady);
        Assert.NotNull(QBGameControllerBase.WOCM.RootGroup);
        Assert.Equal(mode == QBGameMode.Play, QBGameControllerBase.IsPlaying);
        Assert.Empty(run.TakeErrors());
    }
}
