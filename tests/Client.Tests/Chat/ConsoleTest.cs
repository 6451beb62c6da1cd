/*
 * Tests the chat line as a player uses it, on a running client that has joined a server. Join
 * waits until the chat is on screen; Write then fills the line and sends it, while Press goes
 * through the keyboard. Results are read from Said, the texts in the chat log, and from what a
 * second client hears. Sent messages take time to arrive, so tests wait for them with Until
 * instead of checking at once.
 */
using Pavuro.Client.Chat;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Chat;

public sealed class ConsoleTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    static SendMessageControl Line => Scenes.FindFirst<SendMessageControl>()!;

    static string[] Said => [.. QBGameControllerBase.ChatLog.Lines.Select(line => line.Text)];

    [Fact]
    public void Who_writes_too_much_at_once_is_told_and_keeps_his_line()
    {
        Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        bool isWarned = false;
        Line.SpamWarning += () => isWarned = true;
        for (int i = 1; i <= 6; i++)
            Write($"{i}");
        Assert.False(isWarned);
        Write("7");
        Assert.True(isWarned);
        // The seventh message is refused, not queued: it stays in the field, and both clients end
        // with six.
        Assert.Equal("7", Line.InputField!.Value);
        run.Until(() => Said.Length == 6);
        other.Until(() => other.Heard<GameMsgPosted>().Count() == 6);
    }

    [Fact]
    public void Commands_and_keys_go_no_further_than_the_line()
    {
        Join();
        int nods = 0;
        // Added to the callback already there, which keeps running, so this only counts.
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.StartNod, ChatCommandManager.GetChatCommandCallback(ChatCommand.StartNod) + (() => nods++));
        Write("/yes");
        Write("/H");
        Write("/abctest");
        Write("/TEAM");
        Write(" ");
        Assert.Equal(1, nods);
        // Only the two faulty commands leave a line; /yes, /TEAM and the blank text add none.
        Assert.Equal(["/H is not a valid command.", "Command failed. /abctest expects exactly one parameter."], Said);

        // In play the key that opens the line, and all others until it closes.
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        run.Frames(3);
        Press(Key.T);
        Assert.True(Line.InputField!.IsFocused);
        Input.FeedText("km");
        Press(Key.K);
        Press(Key.M);
        Assert.True(QBInputWrapper.IsAllInputSuppressed);
        // Still false, so K and M have not switched the screens behind the line.
        Assert.False(screens.InLobbyState);
        Press(Key.Return);
        run.Until(() => Said is [.., "km"]);
        Assert.False(Line.InputField.IsFocused);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void The_newest_fifty_lines_are_kept_for_every_screen()
    {
        Join();
        for (int i = 1; i <= ChatLog.MostLines + 5; i++)
            QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, $"{i}");
        // Five more than fit are posted, so 1 to 5 drop out, along with whatever the log held
        // before.
        string[] newest = [.. Enumerable.Range(6, ChatLog.MostLines).Select(number => $"{number}")];
        Assert.Equal(newest, Said);
        var lines = Scenes.FindFirst<ChatLines>()!;
        Assert.Equal(newest, lines.ScrollView!.Content!.Object.Children.Select(line => line.Get<Text>()!.Value));
    }

    void Join()
    {
        run.Join();
        run.Until(static () => Scenes.FindFirst<ChatLines>() is not null);
    }

    void Write(string text)
    {
        Line.InputField!.Value = text;
        Line.Send();
    }

    void Press(Key key)
    {
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(2);
    }
}
