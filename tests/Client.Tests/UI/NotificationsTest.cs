using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

public sealed class NotificationsTest : ScreenFixture
{
    [Fact]
    public void A_queue_shows_one_after_the_other_and_nothing_twice()
    {
        Open<NotificationAreaQueue>();
        string warning = string.Concat("Lava", "!");
        Post("First");
        Post(warning);
        Post(warning);
        Post(string.Concat("Lava", "!"));
        Assert.Equal(["First"], Shown());
        Pass(51);
        Assert.Equal(["Lava!"], Shown());
        Pass(51);
        Assert.Equal(["Lava!"], Shown());
        Pass(51);
        Assert.Empty(Shown());
    }

    [Fact]
    public void The_newest_comes_first_and_the_oldest_gives_way_when_there_are_many()
    {
        Open<NotificationArea>();
        foreach (string text in (string[])["1", "2", "3", "4", "5", "6"])
            Post(text);
        Assert.Equal(["6", "5", "4", "3", "2"], Shown());
    }

    [Fact]
    public void Some_take_the_place_of_the_one_before()
    {
        Open<NotificationAreaSingleInstance>();
        Post("Old");
        Post("New");
        Assert.Equal(["New"], Shown());
    }

    [Fact]
    public void What_can_not_wait_goes_first_and_what_has_waited_too_long_is_forgotten()
    {
        Open<NotificationAreaSingleInstanceQueue>();
        Post("Shown", 12);
        Post("Stale");
        Pass(60, 0.15f);
        Post("Fresh");
        Post("Now", 3, now: true);
        Assert.Equal(["Now"], Shown());
        Pass(31, 0.1f);
        Assert.Equal(["Fresh"], Shown());
    }

    [Fact]
    public void An_answer_interrupts_news_which_go_on_when_nobody_can_have_read_them()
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
        Assert.Equal(["Ben joined"], Shown());
        Pass(40);
        Post("Still not", now: true);
        Pass(51);
        Assert.Equal(["Next"], Shown());
    }

    [Fact]
    public void What_others_send_wrongly_is_not_shown()
    {
        var manager = Open<NotificationArea>();
        manager.InstantiateNotification(NotificationType.ModalNotification, new() { [NotificationKey.Text] = 7 });
        manager.InstantiateNotification(NotificationType.Kill, new());
        Assert.Empty(Shown());
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void A_manager_that_goes_leaves_the_next_one_in_office()
    {
        var first = Open<NotificationArea>();
        var second = Open<NotificationArea>();
        first.Object.Destroy();
        Pass();
        Assert.Same(second, NotificationsManager.ActiveInstance);
    }

    [Fact]
    public void What_nobody_can_show_waits_for_the_next_screens()
    {
        Open<NotificationArea>().Object.Destroy();
        Pass();
        Post("Early");
        Open<NotificationAreaQueue>();
        Pass();
        Assert.Equal(["Early"], Shown());
    }

    [Fact]
    public void A_fade_holds_where_it_is_told_to()
    {
        var group = new CanvasGroup();
        var box = new Box("Box") { Components = { group,
            new NotificationFade { Group = group, Duration = 2, TextVisibilityCurve = Curve.Linear((0, 0), (0.5f, 1), (1, 0)) } } }.Copy(
                Screen);
        var (fade, alpha) = (box.Get<NotificationFade>()!, box.Get<CanvasGroup>()!);
        int ends = 0;
        fade.OnFinished += () => ends++;
        fade.Activate();
        fade.PauseAt(1);
        Pass(200);
        Assert.True(fade.IsPaused && ends == 0);
        Assert.Equal(1, alpha.Alpha, 0.001f);
        fade.Unpause();
        Pass(51);
        Assert.Equal((1, 0f), (ends, alpha.Alpha));
    }

    [Fact]
    public void A_fade_goes_on_behind_a_window_and_does_not_end_there()
    {
        var group = new CanvasGroup();
        var fade = new Box("Box") { Components = { group, new NotificationFade { Group = group, Duration = 2 } } }.Copy(Screen)
            .Get<NotificationFade>()!;
        int ends = 0;
        fade.OnFinished += () => ends++;
        fade.Activate();
        fade.PauseAt(1);
        HideScreen();
        Assert.True(fade.IsPaused && ends == 0 && group.Alpha > 0);
        fade.Unpause();
        HideScreen();
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Behind_a_window_only_what_can_wait_stays_news()
    {
        Open<NotificationArea>();
        Post("Just now");
        HideScreen();
        Assert.Empty(Shown());
        Open<NotificationAreaQueue>();
        Post("Some time");
        HideScreen();
        Assert.Equal(["Some time"], Shown());
        // Who opens one window after the other doesn't read it for ever.
        Pass(30);
        HideScreen();
        Pass(30);
        Assert.Empty(Shown());
    }

    [Fact]
    public void Who_waits_for_the_server_reads_so_until_it_answers_or_the_connection_is_lost()
    {
        Open<NotificationAreaQueue>();
        var monitor = new SilenceMonitor();
        for (int silence = 0; silence < 20_000; silence += 100)
        {
            monitor.Update(silence);
            Pass(1, 0.1f);
            // Between two notices there may be a moment without one.
            if (silence % 1000 == 500)
                Assert.Equal((silence, silence > 5000 ? 1 : 0), (silence, Shown().Length));
        }
        monitor.Update(0);
        Pass(90, 0.1f);
        Assert.Empty(Shown());
    }

    void HideScreen()
    {
        Screen.SetActive(false);
        Pass(200);
        Screen.SetActive(true);
        Pass();
    }

    static void Post(string text, int seconds = 1, bool now = false)
    {
        var data = new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.ShowNow] = now };
        NotificationController.PushNotification(NotificationType.ModalNotification, data, (NotificationLifetime)seconds);
    }

    NotificationsManager Open<T>() where T : NotificationArea, new()
    {
        var (text, icon) = (new Label("Text") { Plain = true }, new Picture("Icon"));
        var panel = new Row("Panel") { Components = { new ModalNotification { Type = NotificationType.ModalNotification, Text = text,
            Icon = icon } }, Children = { icon, text } };
        var pool = new NotificationObjectPool { Elements = [new(panel)] };
        var holder = new Column("Holder");
        var area = new T { ObjectPool = pool, ContentHolder = holder };
        return new Box("Notices")
        {
            Components = { new NotificationsManager { NotificationAreas = [area] }, area },
            Children = { holder, new Box("Pool") { Components = { pool } } },
        }.Copy(Screen).Get<NotificationsManager>()!;
    }

    string[] Shown() => [.. Screen.GetAllBelow<Text>().Select(text => text.Value)];
}
