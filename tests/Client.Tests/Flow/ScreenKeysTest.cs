using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Flow;

public sealed class ScreenKeysTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void FullScreenKey_PressedTwice_TogglesOnAndOff(QBGameMode mode)
    {
        run.Join("One", mode);
        run.Frames(3);
        Press();
        Assert.True(FullScreenController.FullScreen);
        Press();
        Assert.False(FullScreenController.FullScreen);
        Assert.Empty(run.TakeErrors());
    }

    void Press()
    {
        Input.FeedKey(Key.O, true);
        run.Frames(1);
        Input.FeedKey(Key.O, false);
        run.Frames(1);
    }
}
