/*
 * Ends running games in different ways and checks the screen that follows: its message, its
 * language, whether it offers a way back and when it starts to accept input. Each test brings
 * about an end and then calls Part, which waits for the disconnect message, leaves the game and
 * loads the screen. Some tests replace static hooks and reset them in a finally block, because the
 * hooks would otherwise stay in place for later tests.
 */
using Microsoft.Data.Sqlite;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Flow;

public class DisconnectScreenTest
{
    [Fact]
    public void DisconnectScreen_PlayerWasKicked_HasNoReturnButton()
    {
        using var run = new RunningGame();
        run.Join();
        Assert.True(IsOffered(() => QBGameControllerBase.ApplicationQuit(new QuitConnectionError())));
        run.Join();
        Assert.False(IsOffered(() => run.AskRoom(room =>
        {
            // Removes the player on the server, so the client learns of the kick through its
            // connection. The returned value only satisfies AskRoom.
            room.Get<ModerationModule>().Remove(room.Players[0], new(RemovalCause.Kicked, "Rude", 0));
            return true;
        })));

        bool IsOffered(Action end)
        {
            end();
            var screen = Part(run);
            Assert.True(screen.QuitButton.IsActive);
            // The player is still shooting.
            ((Button)screen.QuitButton).Click();
            // Just two frames have passed since the screen was loaded, so the click comes too
            // early to quit.
            Assert.False(Loop.Quitting);
            return screen.ReturnButton.IsActive;
        }
    }

    /// <summary>Players could otherwise blame their network.</summary>
    [Fact]
    public void DisconnectScreen_EditorOpenedAgainOrServerStopped_SaysSo()
    {
        using var run = new RunningGame();
        run.Join("One", QBGameMode.CharacterEditor);
        // The same player joins in the same mode, which ends the first session. The second client
        // must stay connected while the message is checked.
        using var window = SimulatedClient.Join(run.Server, "One", QBGameMode.CharacterEditor);
        Assert.Contains("in another window", Part(run).Message.Value);
        Assert.Contains("Client disconnected", Assert.Single(run.TakeErrors()));

        run.Join();
        run.Server.Dispose();
        Assert.Equal("The host has ended the game.", Part(run).Message.Value);
        // Web requests fail, too.
        Assert.NotEmpty(run.TakeErrors());
    }

    /// <summary>New players get their first avatars when they join, which can't be saved.</summary>
    [Fact]
    public void DisconnectScreen_NewPlayerJoinsWhileDiskIsFull_SaysSo()
    {
        bool isFull = false;
        // The hook runs when the server writes. It does nothing until isFull is set and then
        // throws SQLite's error 13, which means that the disk is full.
        using var run = new RunningGame(options => options.Writing = () => _ = isFull ? throw new SqliteException("Full", 13) : 0);
        string package = run.Server.CreateSessionPackage(new() { Player = "One" });
        using var earlier = SimulatedClient.Join(run.Server, "Two");
        // The session package and the other player's join came first, while writing still worked.
        // The join of One then meets the error.
        isFull = true;
        run.StartWith(package);
        Assert.StartsWith("The disk", Part(run).Message.Value);
        Assert.Contains("Client disconnected", Assert.Single(run.TakeErrors()));
        // The server must record the failure once as well, apart from the error that the client
        // logs.
        Assert.Contains("disk is full", Assert.Single(run.Faults.Take()));
    }

    /// <summary>The server may still count the local player for a moment.</summary>
    [Fact]
    public void DisconnectScreen_OthersPlayOnServer_WarnsUntilTheyLeave()
    {
        using var run = new RunningGame();
        run.Join();
        // The local player has left by the time the screen is shown, so even a count of 1 is
        // treated as others who play.
        int players = 1;
        CloseApp.CountPlayers = () => players;
        try
        {
            QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
            var message = Part(run).Message;
            Assert.Contains(DisconnectMessages.OthersPlay, message.Value);
            players = 0;
            // The screen isn't loaded again. The message that it already shows has to change
            // within a frame.
            run.Frames(1);
            Assert.DoesNotContain(DisconnectMessages.OthersPlay, message.Value);
        }
        finally
        {
            CloseApp.CountPlayers = null;
        }
    }

    /// <summary>Including the texts while the player returns, which can take minutes and several attempts if the server is down.</summary>
    [Fact]
    public void DisconnectScreen_SessionWasGerman_ContinuesInGerman()
    {
        using var run = new RunningGame();
        using var service = new SessionService(run.Server);
        string package = service.Redirect(run.Server.CreateSessionPackage(new() { Player = "One", Language = "de_DE" }));
        run.StartWith(package);
        run.UntilPlaying();
        QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
        IsGerman();
        // The second start fails before it gets any session data, so the language can only come
        // from the earlier session.
        service.Instead["session"] = (404, "");
        run.StartWith(package);
        IsGerman();
        Assert.Contains("Couldn't get the session data\n", run.TakeErrors());

        void IsGerman()
        {
            Assert.Equal("Noch einmal versuchen", Part(run).ReturnButton.Text);
            // Checks a text that is looked up directly, in addition to the button on the screen.
            Assert.Equal("Das Spiel wird gesucht", TM._("Looking for the game"));
        }
    }

    /// <summary>The keys were meant for the game, and the player hasn't read the message yet.</summary>
    [Fact]
    public void DisconnectScreen_KeysPressedTooEarly_HaveNoEffect()
    {
        using var run = new RunningGame();
        run.Join();
        int returns = 0;
        // Counts the returns instead of starting a new game.
        DisconnectScreen.Return = () => returns++;
        try
        {
            QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
            Part(run);
            // Part runs two frames and each press two more, so both keys are over six frames after
            // loading. The same keys count once 100 further frames have passed.
            Press(Key.Up);
            Press(Key.Space);
            Assert.Equal(0, returns);
            run.Frames(100);
            Press(Key.Up);
            Press(Key.Space);
            Assert.Equal(1, returns);
        }
        finally
        {
            DisconnectScreen.Return = null;
        }

        void Press(Key key)
        {
            // Pressing and releasing happen in separate frames, so that the game can notice both.
            Input.FeedKey(key, true);
            run.Frames(1);
            Input.FeedKey(key, false);
            run.Frames(1);
        }
    }

    static DisconnectScreen Part(RunningGame run)
    {
        // The end may take some frames to reach the client, so the message must arrive before the
        // game is left. The two frames after loading let the screen set itself up.
        run.Until(() => QBGameControllerBase.DisconnectMessage is not null);
        run.Leave();
        Scenes.Load(DisconnectScreen.Scene);
        run.Frames(2);
        return Scenes.FindFirst<DisconnectScreen>()!;
    }
}
