/*
 * Checks that the chat takes what a player writes, and that the same keys don't also control the
 * game, the menu or the editor. Tests feed keys, text and window focus into the static `Input` and
 * let frames pass; `Press` sends only key events, so letters reach the message through
 * `Input.FeedText`. `Join` starts a session and sets `line`, while tests that call `run.Join`
 * themselves leave it null and look at `InputField.Active` or `Said`. Sent messages need some
 * frames to come back, so `Said` is polled with `run.Until`.
 */
using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.SocialScreens;

public sealed class ConsoleTest : IDisposable
{
    readonly RunningGame run = new();
    /// <summary>
    /// Null until the local `Join` has found the control. Tests in edit mode must not use it, nor
    /// `Write`, which depends on it.
    /// </summary>
    SendMessageControl line = null!;

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Builds a new array at each read, so a polling wait sees the lines that have arrived since.
    /// </summary>
    static string[] Said => [.. QBGameControllerBase.ChatLog.Lines.Select(line => line.Text)];

    [Fact]
    public void Chat_RateLimitExceeded_WarnsAndKeepsText()
    {
        Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        bool isWarned = false;
        line.SpamWarning += () => isWarned = true;
        // No frame passes between these calls, so all messages count as one burst. Six are
        // allowed, and the seventh raises the warning.
        for (int i = 1; i <= 6; i++)
            Write($"{i}");
        Assert.False(isWarned);
        Write("7");
        Assert.True(isWarned);
        // The refused text stays in the field so that the player can send it later. Neither the
        // own log nor the other client gets it.
        Assert.Equal("7", line.InputField.Value);
        run.Until(() => Said.Length == 6);
        other.Until(() => other.Received<GameMsgPosted>().Count() == 6);
    }

    [Fact]
    public void NearbyChat_PlayerIsTyping_NotifiesOthers()
    {
        Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(3);
        Press(Key.T);
        // The command switches to the nearby chat. The text after it is only entered and not sent,
        // because typing alone must notify the others.
        Write("/say");
        run.Frames(2);
        line.InputField.Activate();
        line.InputField.Value = "Psst";
        run.Frames(3);
        Assert.True(other.Await<SayChatBubbleVisibleSet>().Shown.GetDataValue<bool>("V"));
        line.Send();
        run.Frames(3);
        // Looks at the last notification, as the first one, which said that the player is typing,
        // is still in the list.
        other.Until(() => !other.Received<SayChatBubbleVisibleSet>().Last().Shown.GetDataValue<bool>("V"));
    }

    [Fact]
    public void ChatInput_CommandsAndKeys_HaveNoOtherEffect()
    {
        Join();
        int nods = 0;
        // Adds the counter to the existing callback instead of replacing it, so the command keeps
        // its usual effect.
        ChatCommandManager.UpdateChatCommandCallback(ChatCommand.StartNod,
            ChatCommandManager.GetChatCommandCallback(ChatCommand.StartNod) + (() => nods++));
        Write("/yes");
        Write("/H");
        Write("/abctest");
        Write("/TEAM");
        Write(" ");
        Assert.Equal(1, nods);
        // "/H" gives two lines and "/abctest" without its parameter gives one. "/yes", "/TEAM" and
        // the blank message leave nothing in the log.
        Assert.Equal(["/H is not a valid command.", "Type: /c to see available chat commands.",
            "Command failed. /abctest expects exactly one parameter."], Said);

        // During play, this includes the key that opens the input field, and all keys until it closes.
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        run.Frames(3);
        Press(Key.T);
        Assert.True(line.InputField.IsFocused);
        Input.FeedText("km");
        // The text "km" is already in the field. These presses add no letters; they only show that
        // the controls on the same keys stay without effect.
        Press(Key.K);
        Press(Key.M);
        Assert.True(QBInputWrapper.IsAllInputSuppressed);
        Assert.False(screens.InLobbyState);
        Press(Key.Return);
        run.Until(() => Said is [.., "km"]);
        Assert.False(line.InputField.IsFocused);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// While the camera moved because the player had taken or put away a gun, Return did nothing. The message then controlled the game: "ok"
    /// killed the player. Only players who have just closed the menu may press the key once too often.
    /// </summary>
    [Fact]
    public void ReturnKey_CameraMoves_OpensChatExceptAfterMenu()
    {
        Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        // Lets the time pass in which a Return right after the menu is ignored, so that the next
        // one tests only the camera.
        run.Frames(100);
        run.Equip(QBGameControllerBase.LocalPlayer.PlayAvatar!, AvatarItemType.CenterGun);
        // The gun sets the camera in motion, and the key has to be pressed during that transition.
        run.Until(() => MainCameraManager.Instance.IsInTransition);
        Press(Key.Return);
        Assert.True(line.InputField.IsFocused);
        Press(Key.Return);
        Assert.False(line.InputField.IsFocused);

        Press(Key.Escape);
        Assert.True(screens.InLobbyState);
        run.Frames(100);
        // The first Return leaves the menu. The second follows at once and must not open the chat.
        Press(Key.Return);
        Press(Key.Return);
        Assert.Equal((false, false), (screens.InLobbyState, line.InputField.IsFocused));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Return only opened the chat during play. The message then controlled the editor: "hi" opened the inventory.</summary>
    [Fact]
    public void ReturnKey_Building_OpensAndClosesChat()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Press(Key.Return);
        Press(Key.I);
        Assert.Null(Scenes.FindFirst<InventoryController>());
        Input.FeedText("hi");
        Press(Key.Return);
        run.Until(() => Said is [.., "hi"]);
        // The same key does open the inventory once the chat is closed, which proves that it was
        // suppressed before and not just without function.
        Press(Key.I);
        Assert.NotNull(Scenes.FindFirst<InventoryController>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// In many programs, these keys show the last message, move the caret or complete a name. Here they left the input field, and the rest
    /// of the message controlled the editor: "n" created a model, and Delete removed the selected object.
    /// </summary>
    [Theory]
    [InlineData(Key.Up)]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void NavigationKey_WritingWhileBuilding_StaysInChat(Key key)
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Press(Key.T);
        Input.FeedText("o");
        Press(key);
        Input.FeedText("n");
        Press(Key.N);
        Press(Key.Return);
        // "on" shows that the key changed nothing: a caret moved to the start would give "no", and
        // a completed name or recalled message would give another text. The press of N must not
        // reach the editor.
        run.Until(() => Said is [.., "on"]);
        Assert.Null(InputField.Active);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// At low frame rates, Return did nothing in the frame after a message was sent. The next message then controlled the game: "ok" killed
    /// the player.
    /// </summary>
    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void ReturnKey_PressedRightAfterMessage_OpensChatAgain(QBGameMode mode)
    {
        run.Join("One", mode);
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Edit mode may have no play UI at this point, in which case there is no menu to close.
        QBGameControllerBase.PlayModeUI?.InLobbyState = false;
        run.Frames(100);
        Press(Key.Return);
        Input.FeedText("Hi");
        run.Frames(1);
        // Presses Return in two successive frames: the first sends "Hi" and closes the field, the
        // second must open it again. `Press` can't be used, as it lets three frames pass.
        foreach (bool isOpen in (bool[])[false, true])
        {
            Input.FeedKey(Key.Return, true);
            Input.FeedKey(Key.Return, false);
            run.Frames(1);
            Assert.Equal(isOpen, InputField.Active is not null);
        }
        run.Until(() => Said is ["Hi"]);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>In the nearby chat, others see that the player is typing. That ended with an exception.</summary>
    [Fact]
    public void NearbyChat_PlayerRejoinsWhileTyping_CausesNoError()
    {
        Join();
        line.SwapChat(QBGameMsgType.SayChat);
        line.InputField.Activate();
        run.Frames(3);
        // Joins again while the field is active and others see the typing sign. `line` then refers
        // to the control of the new session.
        Join();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The next message began with the canceled one, which often ended with the keys for walking.</summary>
    [Fact]
    public void Message_CanceledWithEscape_IsNotPartOfNextOne()
    {
        Join();
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        run.Frames(3);
        Press(Key.T);
        Input.FeedText("Look outwww");
        run.Frames(1);
        Press(Key.Escape);
        // Escape closes only the field. The menu, which the same key opens during play, stays
        // closed.
        Assert.Equal((false, false), (screens.InLobbyState, line.InputField.IsFocused));
        Press(Key.T);
        Input.FeedText("Sorry");
        Press(Key.Return);
        run.Until(() => Said.Length > 0);
        // If the canceled text had been kept, this would be "Look outwwwSorry".
        Assert.Equal(["Sorry"], Said);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Fast typists press the next key before they release the last one. This key respawns builders.</summary>
    [Fact]
    public void LastLetter_ReleasedAfterReturn_HasNoOtherEffect()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        int respawns = 0;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.OnKillSelf += () => respawns++;
        Press(Key.T);
        Input.FeedText("ok");
        // K stays down while Return sends the message, and is released only after the field has
        // closed. The late release must not count as a command.
        Input.FeedKey(Key.K, true);
        run.Frames(1);
        Press(Key.Return);
        run.Until(() => Said is [.., "ok"]);
        Input.FeedKey(Key.K, false);
        run.Frames(3);
        Assert.Equal(0, respawns);
        // A full press without the chat respawns the builder once, so the zero above was not due
        // to a dead key.
        Press(Key.K);
        Assert.Equal(1, respawns);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// For one frame, builders saw an unfinished white panel when they first started a playtest, and the chat of the menu if they had left
    /// the last one through it.
    /// </summary>
    [Fact]
    public void PlaytestKey_NoMessages_NeverShowsChat()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        HashSet<float> opacities = [];
        // The routine looks at each frame, so a chat that is visible for a single frame is noticed
        // too.
        RoutineHost.Start(WatchFrames());
        Playtest();
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(5);
        // In the menu, the chat is fully visible. This proves that the routine finds it, and
        // prepares the second playtest, which follows one that was left through the menu.
        Assert.Contains(1, opacities);
        Scenes.FindFirst<LeavePlayModeButton>()!.Execute();
        run.Until(() => QBGameControllerBase.EditModeUI is { IsInPlayInEditMode: false });
        run.Frames(5);
        Playtest();

        void Playtest()
        {
            opacities.Clear();
            Press(Key.P);
            run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
            run.Frames(5);
            // The set must contain 0 and nothing else. An empty set would fail as well, so the
            // chat must have been seen at least once.
            Assert.Equal([0], opacities);
        }

        IEnumerator WatchFrames()
        {
            while (true)
            {
                // Waits for the end of the frame, when the opacity has the value with which the
                // frame is shown.
                yield return Engine.Wait.EndOfFrame;
                // Searches the loaded scenes anew each time, since the play chat may be created
                // during the test. The chat for building is left out, as builders may see it.
                opacities.UnionWith(Scenes.Loaded.SelectMany(scene => scene.Roots)
                    .SelectMany(top => top.GetAllBelow<ChatControllerUGUI>())
                    .Where(chat => !chat.IsForBuilding).Select(chat => chat.Group.Alpha));
            }
        }
    }

    [Fact]
    public void Player_TypingInMenuWhenRoundBegins_FinishesMessage()
    {
        Join();
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        run.Frames(3);
        int respawns = 0;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.OnKillSelf += () => respawns++;
        screens.InLobbyState = true;
        run.Frames(3);
        line.InputField.Activate();
        Input.FeedText("Good luc");
        run.Frames(3);
        // The player has waited for this round.
        screens.InLobbyState = false;
        run.Frames(2);
        // The menu closed in the middle of the word, yet the field keeps the focus: the letter
        // completes "Good luck", and the K press respawns nobody.
        Input.FeedText("k");
        Press(Key.K);
        Press(Key.Return);
        run.Until(() => Said is [.., "Good luck"]);
        Assert.Equal((0, false), (respawns, line.InputField.IsFocused));

        // A line that was left unfinished doesn't take the keys for walking.
        screens.InLobbyState = true;
        run.Frames(3);
        line.InputField.Activate();
        Input.FeedText("Hm");
        double typedAt = Time.Real;
        // After 2.5 seconds without typing, the line counts as left unfinished. The message above
        // was continued after a few frames and kept the focus.
        run.Until(() => Time.Real - typedAt > 2.5);
        screens.InLobbyState = false;
        run.Frames(3);
        Assert.False(line.InputField.IsFocused);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The menu opened when the window lost the focus. If the player had paused before, the rest of the message pressed its buttons. Players
    /// who were waiting for the next round wrote into the running game: "ok" killed them.
    /// </summary>
    [Theory]
    [InlineData("nothing")]
    [InlineData("death")]
    [InlineData("next round")]
    public void Player_InAnotherWindowWhileWriting_FinishesMessage(string meanwhile)
    {
        Join();
        var screens = QBGameControllerBase.PlayModeUI!;
        screens.InLobbyState = false;
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
        int respawns = 0;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.OnKillSelf += () => respawns++;
        if (meanwhile == "next round")
        {
            screens.InLobbyState = true;
            run.Frames(3);
        }
        Press(Key.T);
        Input.FeedText("It's ");
        // A pause of this length makes a line lose the focus when a round begins, as
        // `Player_TypingInMenuWhenRoundBegins_FinishesMessage` shows. Here the window itself has
        // lost the focus, so the line must survive both pauses.
        Pause();
        Input.FeedFocus(false);
        run.Frames(3);
        // Something happens while the player is away: the round begins, or the avatar dies. For
        // "nothing", neither branch applies.
        if (meanwhile == "next round")
            screens.InLobbyState = false;
        else if (meanwhile == "death")
            QBGameControllerBase.LocalPlayer.PlayAvatar!.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        Pause();
        Input.FeedFocus(true);
        Input.FeedText("ok");
        Press(Key.K);
        Press(Key.Return);
        run.Until(() => Said is [.., "It's ok"]);
        // The text from before and after the interruption forms one message, K respawned nobody,
        // and the menu did not open.
        Assert.Equal((0, false, false), (respawns, screens.InLobbyState, line.InputField.IsFocused));
        // Play locks the cursor again after the message, but a dead player keeps it free.
        Assert.Equal(meanwhile != "death", Input.CursorLocked);
        Assert.Empty(run.TakeErrors());

        void Pause()
        {
            double since = Time.Real;
            run.Until(() => Time.Real - since > 2.5);
        }
    }

    /// <summary>No key opened the chat while the winner was shown, when players congratulate each other.</summary>
    [Theory]
    [InlineData(Key.T)]
    [InlineData(Key.Return)]
    public void WinnerPoster_ChatKeyPressed_OpensChat(Key key)
    {
        Join();
        var (screens, game) = (QBGameControllerBase.PlayModeUI!, QBGameControllerBase.Game);
        screens.InLobbyState = false;
        run.Frames(100);
        Begin(QBGameStateType.RoundEnded);
        // Raises the event by hand, as the changed state alone doesn't say who or what ended the
        // round. The poster needs this condition to be shown.
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        run.Until(static () => Scenes.FindFirst<WinningConditionDebriefing>()!.IsShown);
        Press(key);
        Input.FeedText("Oh");
        // Canceling closes the field but not the poster, and the key must open the chat a second
        // time. "Oh" must not be part of the message that follows.
        Press(Key.Escape);
        Assert.Equal((false, false), (line.InputField.IsFocused, screens.InLobbyState));
        Press(key);
        Input.FeedText("Good gam");
        // M is pressed between the letters as a control and must not open the menu.
        Press(Key.M);
        Input.FeedText("e");
        Press(Key.Return);
        run.Until(() => Said is ["Good game"]);
        Assert.Equal((false, false), (line.InputField.IsFocused, screens.InLobbyState));
        Assert.True(Scenes.FindFirst<WinningConditionDebriefing>()!.IsShown);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players hold the key for walking in advance, or as soon as the round has begun. Their chat was full of "w".</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_HoldsDirectionWhenRoundBegins_WalksInsteadOfWriting(bool isInAdvance)
    {
        Join();
        var screens = QBGameControllerBase.PlayModeUI!;
        run.Until(() => screens.InLobbyState);
        line.InputField.Activate();
        Input.FeedText("Go");
        run.Frames(3);
        // The menu is still open, so the held key writes: "Go" grows until nine or more letters
        // have been added. They must be gone again after the round has begun.
        if (isInAdvance)
            Hold(() => line.InputField.Value.Length > 10);
        screens.InLobbyState = false;
        run.Frames(2);
        double begunAt = Time.Real;
        Hold(() => QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
        // Walking must begin within 1.5 seconds. `Hold` gives up after 5, so a failure ends here
        // and not in an endless loop.
        Assert.InRange(Time.Real - begunAt, 0, 1.5);
        Assert.Equal(("Go", false), (line.InputField.Value, line.InputField.IsFocused));

        void Hold(Func<bool> until)
        {
            for (double pressedAt = Time.Real; !until() && Time.Real - pressedAt < 5; run.Frames(1))
            {
                // The first event is a fresh press and the later ones are repeats, as from a
                // keyboard whose key is held. The key is never released here.
                Input.FeedKey(Key.W, true, repeat: Input.IsHeld(Key.W));
                // Letters arrive only while text input is on. They stop as soon as the field gives
                // up the focus.
                if (Input.TextInput)
                    Input.FeedText("w");
            }
        }
    }

    [Fact]
    public void OldMessages_PlayerDiesAndRespawns_StayHidden()
    {
        Join();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, "Old");
        var (chat, avatar) = (Scenes.FindFirst<ChatControllerUGUI>()!, QBGameControllerBase.LocalPlayer.PlayAvatar!);
        run.Until(() => chat.Group.Alpha == 1);
        // Makes the old message fade at once instead of after the usual delay.
        chat.TimeBeforeFade = 0;
        run.Until(() => chat.Group.Alpha == 0);
        avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        // Waits first until the avatar no longer plays, then until it plays again. The comparison
        // reads as (state is Playing) != isDead.
        foreach (bool isDead in (bool[])[true, false])
            run.Until(() =>
            {
                // Checked at each poll and not only at the end, so old messages that appear
                // briefly also fail the test.
                Assert.Equal(0, chat.Group.Alpha);
                // Alternates between pressing and releasing, because respawning may need a new
                // press and the right moment is unknown.
                Input.FeedKey(Key.Space, !Input.IsHeld(Key.Space));
                return avatar.CurrentState == AvatarRuntimeState.Playing != isDead;
            });
        run.Frames(3);
        Assert.Equal(0, chat.Group.Alpha);

        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, "New");
        run.Frames(1);
        // A new message must show the chat again within one frame, though it may not be fully
        // opaque yet.
        Assert.InRange(chat.Group.Alpha, 0.5f, 1);
    }

    [Fact]
    public void ChatMessage_ImitatesAnotherSpeaker_LosesItsBrackets()
    {
        Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        other.Send(new PostChatMsg(QBGameMsgType.Chat, new(0, "I won! [One]: That is true.")));
        run.Until(() => Said.Length == 1);
        // Reads the row on the screen and not `Said`, as the name of the speaker is part of what
        // is shown there.
        string shown = Scenes.FindFirst<ChatLines>()!.ScrollView.Content.Object.Children.Last().Get<Text>()!.Value;
        Assert.Contains("[Two]", shown);
        Assert.DoesNotContain("[One]", shown);
    }

    /// <summary>Players whose connection was lost also read a position in the source code.</summary>
    [Fact]
    public void LoggedError_DuringGame_ShowsOnlyItsMessage()
    {
        Join();
        Log.Error("Client disconnected");
        Assert.Equal("Client disconnected",
            Scenes.FindFirst<ChatLines>()!.ScrollView.Content.Object.Children.Last().Get<Text>()!.Value);
        // The logged error is expected, so exactly one is taken.
        Assert.Single(run.TakeErrors());
    }

    [Fact]
    public void ChatLog_MoreThanFiftyLines_KeepsNewest()
    {
        Join();
        // Posts five messages more than the log holds. With 50 lines, 1 to 5 are dropped and 6 to
        // 55 stay, both in the log and in the rows on the screen.
        for (int i = 1; i <= ChatLog.MaxLines + 5; i++)
            QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, $"{i}");
        string[] newest = [.. Enumerable.Range(6, ChatLog.MaxLines).Select(number => $"{number}")];
        Assert.Equal(newest, Said);
        var lines = Scenes.FindFirst<ChatLines>()!;
        Assert.Equal(newest, lines.ScrollView.Content.Object.Children.Select(shown => shown.Get<Text>()!.Value));

        // After a window was closed, only messages from the meantime are new.
        int news = 0;
        lines.Changed += () => news++;
        lines.Object.SetActive(false);
        lines.Object.SetActive(true);
        // Hiding and showing the window without a new message must not raise `Changed`. One
        // message posted while it was hidden raises it once.
        Assert.Equal(0, news);
        lines.Object.SetActive(false);
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, "Meanwhile");
        lines.Object.SetActive(true);
        Assert.Equal(1, news);
    }

    void Join()
    {
        run.Join();
        // The condition also assigns `line`, so the field is set as soon as the wait ends.
        run.Until(() => (line = Scenes.FindFirst<SendMessageControl>()!) != null);
    }

    void Begin(QBGameStateType state)
    {
        // Changes the state on the client directly, as of the current server time. The frames
        // after it let the UI follow.
        QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(state, QBNetworkGame.ServerTimeInMilliSeconds, 20_000,
            fromSnapshot: false);
        run.Frames(5);
    }

    void Write(string text)
    {
        // Sets the text and sends it without keys, focus or frames, so several calls in a row
        // happen within one frame.
        line.InputField.Value = text;
        line.Send();
    }

    void Press(Key key)
    {
        // The key is down for one frame, so code that polls it sees the press. Two more frames
        // after the release let the effect show before the test goes on.
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(2);
    }
}
