/*
 * Feeds key events to a running game to check the full screen key and the digit keys that show the
 * frame rate. Press holds a key for one frame and releases it for another, so the game sees both
 * changes. Both tests end by requiring that the game collected no errors.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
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
        // Input is static, so a key that is still held would reach the next test.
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
        Press(Key.O);
        Assert.True(FullScreenController.FullScreen);
        // Like a hint, which can stay for minutes.
        Scenes.FindFirst<UIStack>()!.Push(new SceneObject("Hint"), UIPushOption.None, null, UIGroupFlags.Popup);
        Press(Key.O);
        Assert.False(FullScreenController.FullScreen);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>A number that was typed quickly left the frame rate above the meters.</summary>
    [Fact]
    public void FrameRateKeys_PlayerIsTyping_AreIgnored()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => !MainCameraManager.Instance.IsInTransition);
        // T starts typing in the chat and Return ends it. The same digits must do nothing before
        // Return and show the display after it.
        Press(Key.T);
        TypeNumber();
        Assert.Null(Scenes.FindFirst<FpsDisplay>());
        Press(Key.Return);
        TypeNumber();
        Assert.NotNull(Scenes.FindFirst<FpsDisplay>());
        Assert.Empty(run.TakeErrors());

        void TypeNumber()
        {
            // The keys overlap as in quick typing: 9 down, 8 down, 9 up, 8 up, with a frame after
            // each.
            foreach (var (key, isDown) in new[] { (Key.Digit9, true), (Key.Digit8, true), (Key.Digit9, false), (Key.Digit8, false) })
            {
                Input.FeedKey(key, isDown);
                run.Frames(1);
            }
        }
    }

    void Press(Key key)
    {
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(1);
    }
}
