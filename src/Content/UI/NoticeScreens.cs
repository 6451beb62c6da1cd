/*
 * Builds the notification areas of a mode and the panels shown in them. Areas is the entry: it
 * creates every area with its position, its kind of behavior and its panels, and registers the
 * areas with one NotificationsManager. Area wraps the panels in a pool and adds an empty column in
 * which they appear. Most panels come from two helpers: Card makes a row that can carry a
 * notification with motion, and Faded makes a column whose visibility follows a curve over a fixed
 * time. A notification's Type connects it with what the game posts, and its fields refer to the
 * labels and pictures of the same panel.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Social;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Where notices appear, and what they look like.</summary>
static class NoticeScreens
{
    /// <summary>
    /// Limits the width of the text in a card, not of the card, which grows by icons, spacing and
    /// padding.
    /// </summary>
    const float CardWidth = 440;

    /// <summary>All areas of a mode, in the order in which they are asked.</summary>
    internal static Box Areas()
    {
        // The type argument picks how an area handles several notices, and the panels at the end
        // are the only ones it can show. A new notice therefore needs a panel in one of these
        // lists.
        Column[] areas =
        [
            Area<NotificationArea>("Kills", Anchor.TopRight, new(-Look.Large, -Look.Large), Align.TopRight, Kill()),
            Area<NotificationAreaSingleInstance>("Score", Anchor.Centre, new(0, 120), Align.Centre, KillPrimary()),
            Area<NotificationAreaSingleInstanceQueue>("Middle", Anchor.Centre, new(0, 240), Align.Centre, WaitCountdown(), RunCountdown(), HurryUp(), Team()),
            Area<NotificationAreaSingleInstanceQueue>("Standing", Anchor.Top, new(0, -104), Align.Centre, WinningWarning(), FlagHighScore(), CurrentProgress()),
            Area<NotificationAreaSingleInstance>("Hints", Anchor.Bottom, new(0, 250), Align.Centre, Requirement(), Instruction(), Tip(), Overheating()),
            Area<NotificationAreaQueue>("News", Anchor.Right, new(-Look.Large, 0), Align.Right, Modal(), OpenInventory(),
                Player(new PlayerJoinedNotification { Type = NotificationType.PlayerJoined }), Player(new PlayerLeftNotification { Type = NotificationType.PlayerLeft })),
        ];
        // T is a different class in several areas; Get finds each by the common base class.
        var notices = new Box("Notices") { Anchor = Anchor.Fill, Components = { new NotificationsManager { NotificationAreas = [.. areas.Select(area => area.Get<NotificationArea>()!)] } } };
        foreach (var area in areas)
            notices.Children.Add(area);
        return notices;
    }

    /// <summary>
    /// The panels go into the pool's elements and aren't added as children here. The holder is both
    /// a child and the area's ContentHolder, so content put there becomes visible at the area's
    /// position.
    /// </summary>
    static Column Area<T>(string name, Anchor anchor, Vector2 position, Align align, params SceneObject[] panels) where T : NotificationArea, new()
    {
        var pool = new NotificationObjectPool { Elements = [.. panels.Select(panel => new NotificationObjectPoolElement(panel))] };
        var holder = new Column("Shown") { Spacing = Look.Small, Align = align };
        return new(name)
        {
            Anchor = anchor, Position = position, Align = align, Components = { new T { ObjectPool = pool, ContentHolder = holder } },
            Children = { holder, new Box("Pool") { Components = { pool } } },
        };
    }

    static Row Kill()
    {
        // The colours of teams are marked up; names are escaped.
        var text = new Label("Text") { Text = "", TextSize = TextLook.Caption.Size, MaxWidth = 560 };
        // The label isn't made by Text(), because that one is plain and would show the markup of
        // the colors as characters.
        return Card("Kill", new KillNotification { Type = NotificationType.Kill, Label = text }, text);
    }

    static Row Modal()
    {
        var icon = new Picture("Icon") { Size = new(32), Color = Look.Accent };
        var text = Text();
        return Card("Message", new ModalNotification { Type = NotificationType.ModalNotification, Text = text, Icon = icon, DefaultSprite = Assets.Texture("icons/star") }, icon, text);
    }

    static Row OpenInventory()
    {
        // The handler is written for the notification, which sits on the surrounding card and not
        // on the button.
        var open = Buttons.Accent("Show").Calls<OpenInventoryNotification>(notice => notice.NotificationClicked());
        // Removes the minimum width of an accent button, so that it takes little room in the row.
        open.MinWidth = 0;
        return Card("OpenInventory", new OpenInventoryNotification { Type = NotificationType.OpenInventory }, Icon("inventory", Look.Accent), new Label("Text") { Text = "New in your inventory", Look = TextLook.Caption, Color = Look.Text }, open);
    }

    /// <summary>
    /// Serves joining and leaving alike; the caller passes the notification with its Type already
    /// set, since the Type also names the card.
    /// </summary>
    static Row Player(PlayerNotification notification)
    {
        // Both icons are in the card, and the notification gets a reference to each, so that it
        // can choose between them.
        var (friend, other, text) = (Icon("friend", Look.Confirm), Icon("player", Look.FaintText), Text());
        (notification.NameLabel, notification.FriendPlayerFrame, notification.PrestigiousPlayerFrame) = (text, friend, other);
        return Card($"{notification.Type}", notification, friend, other, text);
    }

    static Column KillPrimary()
    {
        // Of the 2 seconds, the first 0.2 fade in and the last 0.6 fade out.
        var score = Shout("Score", TM.N_("Score +1"), 48);
        return Faded("KillPrimary", Curve.Linear((0, 0), (0.1f, 1), (0.7f, 1), (1, 0)), 2, fader => new KillPrimaryNotification { Type = NotificationType.KillPrimary, Fader = fader }, score);
    }

    static AudioClip Start => Assets.Sound("interface/countdown-end");

    /// <summary>
    /// Makes a new source on each call, so each panel has its own. The caller must add it to the
    /// panel's components as well as to the notification.
    /// </summary>
    static AudioSource Ticking() => new() { Clip = Assets.Sound("interface/countdown"), PlaysOnStart = false };

    static Column WaitCountdown()
    {
        var (count, ticking) = (Shout("Count", "", 120), Ticking());
        // Held in the middle while the numbers run, and away with the last word.
        var panel = Faded("WaitCountdown", Curve.Linear((0, 0), (0.1f, 1), (0.75f, 1), (1, 0)), 3,
            fader => new WaitCountdownNotification { Type = NotificationType.WaitCountDown, CountdownText = count, CountDownFader = fader, Ticking = ticking, StartSound = Start }, count);
        // Faded creates the column only with its own three components, so the source is added
        // afterwards.
        panel.Components.Add(ticking);
        return panel;
    }

    static Column RunCountdown()
    {
        var (count, ticking) = (Shout("Count", "", 120), Ticking());
        // Lasts one second longer than the countdown, leaving time for the last word. If the
        // countdown were 5, the panel would last 6 seconds and begin to fade at 5.1, after the
        // count has ended.
        var panel = Faded("RunCountdown", Curve.Linear((0, 0), (0.05f, 1), (0.85f, 1), (1, 0)), TimeAttackFlagCountDownNotification.Countdown + 1,
            fader => new TimeAttackFlagCountDownNotification { Type = NotificationType.TimeAttackFlagCountDown, CountdownText = count, Fader = fader, Ticking = ticking, StartSound = Start }, count);
        panel.Components.Add(ticking);
        return panel;
    }

    /// <summary>Everybody is to see it, and nobody is to lose sight of the game.</summary>
    static Column HurryUp()
    {
        // The time is smaller than the 120 of the countdowns, because it appears during play. It
        // is fully visible from 0.4 to 3.6 of its 4 seconds.
        var (time, ticking) = (Shout("Time", "", 72), Ticking());
        var panel = Faded("HurryUp", Curve.Linear((0, 0), (0.1f, 1), (0.9f, 1), (1, 0)), 4, fader => new HurryUpNotification { Type = NotificationType.HurryUp, TimeText = time, Fader = fader, CountdownSound = ticking }, time);
        panel.Components.Add(ticking);
        return panel;
    }

    static Column Team()
    {
        // The name is set to plain, so characters that look like markup are shown as they are.
        var name = Shout("Name", "", 56);
        ((Text)name).Plain = true;
        return Faded("Team", Curve.Linear((0, 0), (0.1f, 1), (0.8f, 1), (1, 0)), 3, fader => new TeamAnnouncement { Type = NotificationType.TeamNotification, TeamName = name, Fader = fader }, name);
    }

    static Column WinningWarning()
    {
        // The icons are kept as a row for the layout, while the notification needs the ScoreIcons
        // component on that row.
        var (who, score, left, icons) = (Text(), Number(), Text(), ScoreIcons());
        return Standing("WinningWarning", fader => new WinningWarningNotification
        {
            Type = NotificationType.WinningWarning, Fader = fader, UserNameText = who, ScoreText = score, WarningText = left, WinningConditionImages = icons.Get<ScoreIcons>(),
        }, who, icons, score, left);
    }

    static Column FlagHighScore()
    {
        // Shows a fixed trophy instead of the score icons, since this notice is about a time.
        var (who, time) = (Text(), Number());
        return Standing("FlagHighScore", fader => new FlagHighScoreNotification { Type = NotificationType.FlagHighScore, Fader = fader, UserNameText = who, TimeText = time },
            Icon("trophy", Look.Accent), who, time);
    }

    static Column CurrentProgress()
    {
        // Has the same structure as the winning warning, but its first text is for the progress
        // and not for a user name.
        var (have, score, left, icons) = (Text(), Number(), Text(), ScoreIcons());
        return Standing("CurrentProgress", fader => new CurrentProgressNotification
        {
            Type = NotificationType.CurrentProgress, Fader = fader, CurrentProgressText = have, ScoreText = score, WarningText = left, WinningConditionImages = icons.Get<ScoreIcons>(),
        }, have, icons, score, left);
    }

    /// <summary>
    /// Puts the content in a card without a notification; the notification goes on the surrounding
    /// column, where its fader is. Over 5 seconds the panel is fully visible from 0.25 to 4.5.
    /// </summary>
    static Column Standing(string name, Func<NotificationFade, Notification> notification, params ReadOnlySpan<SceneObject> content) =>
        Faded(name, Curve.Linear((0, 0), (0.05f, 1), (0.9f, 1), (1, 0)), 5, notification, Card("Card", null, content));

    /// <summary>
    /// Creates one icon for each kind of score. The same picture is stored in the dictionary under
    /// its type and added to the row, so the component can find the icon that belongs to a winning
    /// condition. A type missing from this list has no entry.
    /// </summary>
    internal static Row ScoreIcons()
    {
        var icons = new ScoreIcons();
        var row = new Row("Icons") { Components = { icons } };
        foreach (var (type, icon) in (ReadOnlySpan<(GameStatCounterType, string)>)
        [
            (GameStatCounterType.Kill, "kills"), (GameStatCounterType.OculusKill, "oculus"), (GameStatCounterType.Collectible, "star"), (GameStatCounterType.Flag, "flag"),
            (GameStatCounterType.TimeAttackFlag, "time"),
        ])
            row.Children.Add(icons.Icons[type] = Icon(icon, Look.Accent));
        return row;
    }

    static Column Tip()
    {
        var text = Text();
        // Tips need time for reading: of 8 seconds, only the first 0.24 and the last 0.4 are spent
        // on fading.
        var panel = Faded("Tip", Curve.Linear((0, 0), (0.03f, 1), (0.95f, 1), (1, 0)), 8, fader => new PlayerTipNotification { Type = NotificationType.PlayerTip, TipText = text, Fader = fader }, Card("Card", null, Icon("info", Look.Accent), text));
        return panel;
    }

    /// <summary>
    /// Has no fader and thus no duration of its own; it is a card with motion, and its text is
    /// fixed.
    /// </summary>
    static Row Overheating() => Card("Overheating", new JetPackOverheatNotification { Type = NotificationType.JetPackOverheating }, Icon("warning", Look.Warning),
        new Label("Text") { Text = TM.N_("Your jetpack is overheating!") });

    static Column Instruction()
    {
        var text = Text();
        text.TextSize = TextLook.Header.Size;
        // The message gets the group directly instead of a NotificationFade, so no curve or
        // duration is set here.
        var group = new CanvasGroup();
        return new("Instruction")
        {
            Components = { group, new InstructionMessage { Type = NotificationType.FirstTimeXPRewarded, CanvasGroup = group, Text = text } },
            Children = { Card("Card", null, text) },
        };
    }

    /// <summary>
    /// Doesn't use Card, because the lines stand below each other on a panel. The motion that Card
    /// would add is therefore listed by hand.
    /// </summary>
    static Panel Requirement()
    {
        // Starts empty. The lines are given to the notification as separate panels, and none of
        // them is a child of this column yet.
        var lines = new Column("Lines") { Spacing = Look.Small, Align = Align.Left };
        return new("Requirement")
        {
            Look = PanelLook.Card,
            Components =
            {
                new RequirementNotification
                {
                    // The two sprites are for the marks of the lines: a check for a requirement
                    // that is met, a lock for one that isn't.
                    Type = NotificationType.Requirement, Layout = lines, OnSprite = Assets.Texture("icons/confirm"), OffSprite = Assets.Texture("icons/lock"),
                    LevelPanel = LevelLine(), GamecoinPanel = Line("coin"), StarPanel = Line("star"), GameTierPanel = Line("tier"), TeamPanel = TeamLine(),
                },
                new NotificationMotion(),
            },
            Children = { lines },
        };
    }

    /// <summary>
    /// The common form of a line: mark, fixed icon, text. The icon's name is also the name of the
    /// row.
    /// </summary>
    static Row Line(string icon)
    {
        var (mark, text) = (new Picture("Mark") { Size = new(28) }, Text());
        return new(icon)
        {
            Spacing = Look.Medium, Components = { new NotificationRequirementPanel { Checkmark = mark, TextField = text } },
            Children = { mark, Icon(icon, Look.Accent), text },
        };
    }

    static Row LevelLine()
    {
        // The badge has no sprite yet, because it depends on the level; the panel holds it as
        // LevelImage.
        var (mark, badge, text) = (new Picture("Mark") { Size = new(28) }, new Picture("Badge") { Size = new(32) }, Text());
        return new("level")
        {
            Spacing = Look.Medium, Components = { new NotificationLevelRequirementPanel { Checkmark = mark, TextField = text, LevelImage = badge } },
            Children = { mark, badge, text },
        };
    }

    static Row TeamLine()
    {
        // Like the badge of the level, the team's picture stays without a sprite here and is
        // handed to the panel.
        var (mark, team, text) = (new Picture("Mark") { Size = new(28) }, new Picture("Team") { Size = new(32) }, Text());
        return new("team")
        {
            Spacing = Look.Medium, Components = { new NotificationTeamRequirementPanel { Checkmark = mark, TextField = text, RequirementImage = team } },
            Children = { mark, team, text },
        };
    }

    /// <summary>A bar with things side by side, which comes and goes with its notice.</summary>
    static Row Card(string name, Notification? notification, params ReadOnlySpan<SceneObject> content)
    {
        var card = new Row(name)
        {
            Padding = new(Look.Normal, Look.Medium), Spacing = Look.Medium, Align = Align.Left,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight } },
        };
        // Null is for cards inside another panel that already carries the notification. Such a
        // card gets no motion either, or it would move separately from its panel.
        if (notification != null)
        {
            card.Components.Add(notification);
            card.Components.Add(new NotificationMotion());
        }
        // The content keeps its order, from left to right.
        foreach (var thing in content)
            card.Children.Add(thing);
        return card;
    }

    /// <summary>
    /// The curve runs over fractions of the duration: a point at 0.7 with 2 seconds is reached
    /// after 1.4 seconds. The notification is passed as a function because it needs the fader,
    /// which is created only here. Both it and the fader end up on the column, and the group makes
    /// the content fade as a whole.
    /// </summary>
    static Column Faded(string name, Curve curve, float seconds, Func<NotificationFade, Notification> notification, SceneObject content)
    {
        var group = new CanvasGroup();
        var fader = new NotificationFade { Group = group, TextVisibilityCurve = curve, Duration = seconds };
        return new(name) { Components = { group, notification(fader), fader }, Children = { content } };
    }

    /// <summary>
    /// Large text without a card behind it; the shadow keeps it legible in front of the game.
    /// </summary>
    static Label Shout(string name, string text, float size)
    {
        var label = new Label(name) { Text = text, Look = TextLook.Title, TextSize = size };
        label.Add(new DropShadow { Distance = new(0, -4) });
        return label;
    }

    /// <summary>
    /// Plain and initially empty, because the notification writes the value.
    /// </summary>
    static Label Number() => new("Number") { Text = "", Plain = true, Look = TextLook.Number };

    /// <summary>
    /// Wraps at the card width. Text from players can go in here, as plain labels don't interpret
    /// markup.
    /// </summary>
    static Label Text() => new("Text") { Text = "", TextSize = TextLook.Caption.Size, Plain = true, MaxWidth = CardWidth };

    /// <summary>
    /// The name serves as the object's name and as the texture's file name under icons, so a
    /// misspelled one fails to find its picture.
    /// </summary>
    static Picture Icon(string name, Color color) => new(name) { Sprite = Assets.Texture("icons/" + name), Size = new(32), Color = color };
}
