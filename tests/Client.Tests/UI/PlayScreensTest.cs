using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.UI;

/// <summary>The screens of play in the running game: who has the cursor, and what the back key does.</summary>
public sealed class PlayScreensTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void Windows_borrow_the_cursor_and_the_back_key_closes_the_front_one()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var stack = Scenes.FindFirst<UIStack>()!;
        Assert.Equal((true, false, true, false), State());
        // The lobby's back key asks whether to leave, and takes the question back.
        Press(Key.Escape);
        Assert.Equal(3, stack.Names.Count());
        Press(Key.Escape);
        Assert.Equal(2, stack.Names.Count());

        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(2);
        Assert.Equal((false, true, false, false), State());
        var popups = stack.FindAbove<IModalPopupCreator>()!;
        popups.Create("One", "");
        popups.Create("Two", "");
        run.Frames(2);
        Assert.Equal((false, false, false, false), State());
        Press(Key.Escape);
        Assert.Equal((3, false), (stack.Names.Count(), Input.CursorLocked));
        Press(Key.Escape);
        Assert.Equal((false, true, false, false), State());
        // Without a window it pauses the game and goes on.
        Press(Key.Escape);
        Assert.Equal((true, false, false, true), State());
        Press(Key.Escape);
        Assert.Equal((false, true, false, false), State());
        Assert.Empty(run.TakeErrors());

        (bool InLobby, bool CursorLocked, bool ShowsLobby, bool ShowsMenu) State() =>
            (QBGameControllerBase.PlayModeUI!.InLobbyState, Input.CursorLocked, Scenes.FindFirst<LobbyStateController>() is not null, Scenes.FindFirst<InGameMenu>() is not null);
    }

    void Press(Key key)
    {
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(3);
    }
}
