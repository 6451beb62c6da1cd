/*
 * Checks which notifications are visible, in which order and for how long, for the different kinds
 * of notification areas. Open puts a manager with one area and a small pool on the screen, Post
 * sends a text through NotificationController, and Shown lists the visible texts. Time advances
 * only through Pass. Further tests cover the fading component alone and the warning about a silent
 * server.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

public sealed class NotificationsTest : ScreenFixture
{
    [Fact]
    public void NotificationQueue_RepeatedText_IsShownOnce()
    {
        Open<NotificationAreaQueue>();
        // Concat creates a new string at run time, so the last one posted has the same text but is
        // another object than this one.
        string warning = string.Concat("Lava", "!");
        Post("First");
        Post(warning);
        Post(warning);
        Post(string.Concat("Lava", "!"));
        Assert.Equal(["First"], Shown());
        // A notification lasts one second by default, which 51 frames just exceed.
        Pass(51);
        Assert.Equal(["Lava!"], Shown());
        Pass(51);
        Assert.Equal(["Lava!"], Shown());
        Pass(51);
        Assert.Empty(Shown());
    }

    [Fact]
    public void NotificationArea_TooManyNotifications_RemovesTheOldest()
    {
        Open<NotificationArea>();
        foreach (string text in (string[])["1", "2", "3", "4", "5", "6"])
            Post(text);
        // The area holds five, with the newest first, so the sixth pushes out "1".
        Assert.Equal(["6", "5", "4", "3", "2"], Shown());
    }

    [Fact]
    public void SingleNotification_NewOnePosted_IsReplaced()
    {
        Open<NotificationAreaSingleInstance>();
        Post("Old");
        Post("New");
        Assert.Equal(["New"], Shown());
    }

    [Fact]
    public void NotificationQueue_UrgentAndExpired_ShowsUrgentAndDropsExpired()
    {
        Open<NotificationAreaSingleInstanceQueue>();
        Post("Shown", 12);
        Post("Stale");
        // Nine seconds pass. "Shown" has 12 seconds and is still visible, while "Stale" has been
        // waiting all the time.
        Pass(60, 0.15f);
        Post("Fresh");
        Post("Now", 3, now: true);
        Assert.Equal(["Now"], Shown());
        // After 3.1 seconds "Now" is over. "Stale" has waited for more than 12 seconds and is
        // skipped, but "Fresh" has waited just these 3.1 and gets its turn.
        Pass(31, 0.1f);
        Assert.Equal(["Fresh"], Shown());
    }

    [Fact]
    public void NotificationQueue_InterruptedTooEarly_RepeatsNotification()
    {
        Open<NotificationAreaQueue>();
        Post("Ben joined");
        Pass(10);
        Post("Next");
        Post("Not yours", now: true);
        Assert.Equal(["Not yours"], Shown());
        Pass(10);
        Post("Not yours either", now: true);
        Assert.Equal(["Not yours either"], Shown());
        Pass(51);
        // It had been visible for just 10 frames, so it is repeated, and before "Next", which was
        // posted after it. The urgent one that was also cut short doesn't come back first.
        Assert.Equal(["Ben joined"], Shown());
        Pass(40);
        Post("Still not", now: true);
        Pass(51);
        // This time "Ben joined" was visible for 40 of about 50 frames. That was long enough to
        // read, so it isn't repeated again.
        Assert.Equal(["Next"], Shown());
    }

    /// <param name="firstShown">The player may do something meanwhile, whose answer replaces the current name.</param>
    [Theory]
    [InlineData("Player 1")]
    [InlineData("Answer")]
    public void NotificationQueue_ManyPlayersJoin_OwnNewsComesFirst(string firstShown)
    {
        var area = Open<NotificationAreaQueue>().NotificationAreas[0];
        var name = new Label("Name") { Plain = true };
        // The pool needs an element for each type it should show, and Open adds just one for modal
        // notifications.
        area.ObjectPool.Elements.Add(new(new Row("Joined") { Components = { new Joined { Type = NotificationType.PlayerJoined, Name = name } },
            Children = { name } }));
        for (int i = 1; i <= 25; i++)
        {
            if (i == 10 && firstShown == "Answer")
                Post(firstShown, now: true);
            // The first player is shown at once and the others wait. An answer posted after nine
            // of them replaces the visible name, which then doesn't return.
            area.InstantiateNotification(NotificationType.PlayerJoined, new() { [NotificationKey.Text] = $"Player {i}" });
        }
        Post("Checkpoint");
        Post("New version");
        var seen = new List<string>();
        // Runs until nothing is visible and notes each text when it changes. A gap between two
        // notifications would end the loop early.
        for (; Shown() is [var text]; Pass())
            if (seen.LastOrDefault() != text)
                seen.Add(text);
        // The player's own news overtakes the names, although it was posted last. Of the waiting
        // names just the latest five are left, 21 to 25.
        Assert.Equal([firstShown, "Checkpoint", "New version", .. Enumerable.Range(21, 5).Select(i => $"Player {i}")], seen);
    }

    [Fact]
    public void Notification_InvalidData_IsNotShown()
    {
        var manager = Open<NotificationArea>();
        // The text isn't a string here, and the pool has no element for kills below. Neither may
        // show anything or report an error.
        manager.InstantiateNotification(NotificationType.ModalNotification, new() { [NotificationKey.Text] = 7 });
        manager.InstantiateNotification(NotificationType.Kill, new());
        Assert.Empty(Shown());
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void NotificationsManager_PreviousOneDestroyed_StaysActive()
    {
        var first = Open<NotificationArea>();
        var second = Open<NotificationArea>();
        first.Object.Destroy();
        Pass();
        // The first manager must not clear the active instance when it is destroyed, since that is
        // already the second one.
        Assert.Same(second, NotificationsManager.ActiveInstance);
    }

    [Fact]
    public void Notification_NoScreens_IsShownLater()
    {
        // Opening and destroying a manager makes sure that none is active, whatever ran before.
        Open<NotificationArea>().Object.Destroy();
        Pass();
        Post("Early");
        Open<NotificationAreaQueue>();
        Pass();
        Assert.Equal(["Early"], Shown());
    }

    /// <summary>For example while the player joins. The tables of kills are reused, so this one would show another message.</summary>
    [Fact]
    public void Kill_NoScreens_IsNeverShown()
    {
        Open<NotificationArea>().Object.Destroy();
        Pass();
        var data = new ParameterTable();
        NotificationController.OnNotificationReceived(NotificationType.Kill, data);
        (data[NotificationKey.Text], data[NotificationKey.Lifetime]) = ("Another message", 3);
        Open<NotificationArea>(NotificationType.Kill);
        Pass();
        Assert.Empty(Shown());
    }

    [Fact]
    public void Fade_PausedAndContinued_EndsOnce()
    {
        var group = new CanvasGroup();
        var box = new Box("Box") { Components = { group,
            new NotificationFade { Group = group, Duration = 2, TextVisibilityCurve = Curve.Linear((0, 0), (0.5f, 1), (1, 0)) } } }.Copy(
                Screen);
        var (fade, alpha) = (box.Get<NotificationFade>()!, box.Get<CanvasGroup>()!);
        int ends = 0;
        fade.OnFinished += () => ends++;
        fade.Activate();
        // One second is the middle of the fade, where the curve is at its peak of 1.
        fade.PauseAt(1);
        // This is longer than the whole fade, but the pause has to hold it in the middle.
        Pass(200);
        Assert.True(fade.IsPaused && ends == 0);
        Assert.Equal(1, alpha.Alpha, 0.001f);
        fade.Unpause();
        // One second is left, so 51 frames are enough. The event must have been raised exactly
        // once.
        Pass(51);
        Assert.Equal((1, 0f), (ends, alpha.Alpha));
    }

    [Fact]
    public void Fade_HiddenByWindow_Continues()
    {
        var group = new CanvasGroup();
        var fade = new Box("Box") { Components = { group, new NotificationFade { Group = group, Duration = 2 } } }.Copy(Screen)
            .Get<NotificationFade>()!;
        int ends = 0;
        fade.OnFinished += () => ends++;
        fade.Activate();
        fade.PauseAt(1);
        // A paused fade doesn't end while the screen is hidden, but after Unpause it ends there
        // without being visible.
        HideScreen();
        Assert.True(fade.IsPaused && ends == 0 && group.Alpha > 0);
        fade.Unpause();
        HideScreen();
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Notification_HiddenByWindow_ExpiresUnlessQueued()
    {
        Open<NotificationArea>();
        Post("Just now");
        HideScreen();
        Assert.Empty(Shown());
        Open<NotificationAreaQueue>();
        Post("Some time");
        HideScreen();
        // In the queue the time while the screen is hidden doesn't count, so the player can still
        // read it.
        Assert.Equal(["Some time"], Shown());
        // Opening several windows in succession doesn't keep it visible forever.
        Pass(30);
        HideScreen();
        Pass(30);
        // The visible times before and after hiding add up: twice 30 frames are more than one
        // second.
        Assert.Empty(Shown());
    }

    [Fact]
    public void ServerTimeout_NoResponse_ShowsNotification()
    {
        Open<NotificationAreaQueue>();
        var monitor = new ServerTimeoutMonitor();
        // Each step adds 100 milliseconds of silence and lets 0.1 seconds pass, so both clocks run
        // at the same speed.
        for (int silence = 0; silence < 20_000; silence += 100)
        {
            monitor.Update(silence);
            Pass(1, 0.1f);
            // There can be a short gap between two notifications.
            if (silence % 1000 == 500)
                Assert.Equal((silence, silence > 5000 ? 1 : 0), (silence, Shown().Length));
        }
        // A window that hides the screen pauses the notification. It must not reappear after the server has answered.
        Screen.SetActive(false);
        monitor.Update(0);
        Screen.SetActive(true);
        Pass(2);
        Assert.Empty(Shown());
    }

    /// <summary>
    /// Hides the screen for much longer than a short notification lasts, then shows it again for
    /// one frame so that the areas can react.
    /// </summary>
    void HideScreen()
    {
        Screen.SetActive(false);
        Pass(200);
        Screen.SetActive(true);
        Pass();
    }

    /// <summary>
    /// The number is cast to the lifetime, whose values are seconds. With now, the notification
    /// interrupts the current one instead of waiting.
    /// </summary>
    static void Post(string text, int seconds = 1, bool now = false)
    {
        var data = new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.ShowNow] = now };
        NotificationController.PushNotification(NotificationType.ModalNotification, data, (NotificationLifetime)seconds);
    }

    /// <summary>
    /// Builds a template with one area and a pool whose element accepts just the given type, and
    /// returns the manager of its copy on the screen. A manager opened later becomes the active
    /// one.
    /// </summary>
    NotificationsManager Open<T>(NotificationType type = NotificationType.ModalNotification) where T : NotificationArea, new()
    {
        var (text, icon) = (new Label("Text") { Plain = true }, new Picture("Icon"));
        var panel = new Row("Panel") { Components = { new ModalNotification { Type = type, Text = text, Icon = icon } },
            Children = { icon, text } };
        var pool = new NotificationObjectPool { Elements = [new(panel)] };
        var holder = new Column("Holder");
        var area = new T { ObjectPool = pool, ContentHolder = holder };
        return new Box("Notices")
        {
            Components = { new NotificationsManager { NotificationAreas = [area] }, area },
            Children = { holder, new Box("Pool") { Components = { pool } } },
        }.Copy(Screen).Get<NotificationsManager>()!;
    }

    /// <summary>
    /// The labels of notifications are the only texts these tests put on the screen, so no other
    /// filter is needed.
    /// </summary>
    string[] Shown() => [.. Screen.GetAllBelow<Text>().Select(text => text.Value)];

    sealed class Joined : Notification
    {
        public required Text Name { get; set; }

        public override NotificationLifetime Lifetime => NotificationLifetime.Low;

        /// <summary>
        /// This makes the queue prefer the player's own news and limit how many of these wait.
        /// </summary>
        public override bool IsAboutOthers => true;

        public override void Initialize(ParameterTable data)
        {
            base.Initialize(data);
            Name.Value = data.Get<string>(NotificationKey.Text);
        }
    }
}
