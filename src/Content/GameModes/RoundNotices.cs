/*
 * Builds the notices that appear during a round and adds them to the slots for kills, the middle
 * and the standing. AddTo pairs each notice with a function that makes it appear with sample
 * values. A notice is a component with a NotificationType, and a post of that type brings the
 * values, such as the actor or the amount. Most panels come from Notice.Faded, which hands a fader
 * to the function that creates the component. Texts start empty, since the component fills them.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Notifications of the round: kills, leaders and the remaining time.</summary>
static class RoundNotices
{
    /// <summary>Notifications appear quickly and fade slowly.</summary>
    static readonly Curve standing = Curve.Linear((0, 0), (0.05f, 1), (0.9f, 1), (1, 0));

    internal static void AddTo(NotificationSlots notices)
    {
        notices.Kills.Add(Kill(), show =>
        {
            // The last two numbers are killer and victim. The samples include equal ones, as in 3
            // and 3, besides kills of somebody else.
            ShowKill(show, PlayerKilledByType.RailGun, 2, 1);
            ShowKill(show, PlayerKilledByType.BazookaGun, 3, 3);
            ShowKill(show, PlayerKilledByType.FallOffWorld, 0, 0);
            ShowKill(show, PlayerKilledByType.Sword, 1, 3);
        });
        notices.Middle.Add(RunCountdown(), show => show.Post(NotificationType.TimeAttackFlagCountDown));
        // Goes through the manager instead of a post, so the argument is not needed.
        notices.Middle.Add(HurryUp(), _ => WinningConditionNotificationManager.HurryUp(9900));
        notices.Middle.Add(Team(), show => show.Post(NotificationType.TeamNotification));
        notices.Standing.Add(WinningWarning(), show =>
        {
            // These notifications are only shown during a round, and the sample of the pause has ended it.
            QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, 0, 0, fromSnapshot: true);
            foreach (int actor in (ReadOnlySpan<int>)[1, 2])
                show.Post(NotificationType.WinningWarning, (NotificationKey.Actor, actor),
                    (NotificationKey.Statistic, (int)GameStatCounterType.Collectible), (NotificationKey.Amount, 5));
        });
        notices.Standing.Add(FlagHighScore(),
            show => show.Post(NotificationType.FlagHighScore, (NotificationKey.Actor, 2), (NotificationKey.Text, "01:23:45")));
        notices.Standing.Add(CurrentProgress(), show => show.Post(NotificationType.CurrentProgress));
    }

    static Row Kill()
    {
        // Teams have color markup; names are escaped.
        var text = new Label("Text") { Text = "", TextSize = TextLook.Caption.Size, MaxWidth = 560 };
        // A card can carry the notification itself. Where a faded panel does so, the card gets
        // null instead.
        return Notice.Card("Kill", new KillNotification { Type = NotificationType.Kill, Label = text }, text);
    }

    static void ShowKill(ScreenShow show, PlayerKilledByType cause, int killer, int victim) =>
        show.Post(NotificationType.Kill, (NotificationKey.Cause, cause), (NotificationKey.Killer, killer),
            (NotificationKey.Victim, victim));

    static Column RunCountdown()
    {
        const float Disc = 184;
        var (count, ticking) = (Notice.Shout("Count", "", 120), Notice.Ticking());
        // Time attacks start under a checkered pattern, which would make the number unreadable.
        var disc = new Column("Disc")
        {
            Align = Align.Center, MinWidth = Disc, Padding = new(Look.Large, Look.Small),
            Components = { new Image { Color = Look.Panel, Radius = Disc } }, Children = { count },
        };
        // Lasts one longer than the countdown, so that the fade at the end has time after the last
        // number.
        var panel = Notice.Faded("RunCountdown", Curve.Linear((0, 0), (0.05f, 1), (0.85f, 1), (1, 0)),
            TimeAttackFlagCountDownNotification.Countdown + 1,
            fader => new TimeAttackFlagCountDownNotification { Type = NotificationType.TimeAttackFlagCountDown, CountdownText = count,
                Fader = fader, Ticking = ticking, StartSound = Notice.Start }, disc);
        // The notification has only a reference to the sound. It also has to be mounted on the
        // panel, which does not exist before Faded returns.
        panel.Components.Add(ticking);
        return panel;
    }

    /// <summary>Visible to everybody, without covering the game.</summary>
    static Column HurryUp()
    {
        var (time, ticking) = (Notice.Shout("Time", "", 72), Notice.Ticking());
        var panel = Notice.Faded("HurryUp", Curve.Linear((0, 0), (0.1f, 1), (0.9f, 1), (1, 0)), 4,
            fader => new HurryUpNotification { Type = NotificationType.HurryUp, TimeText = time, Fader = fader, CountdownSound = ticking },
            time);
        // Mounted afterwards for the same reason as in RunCountdown.
        panel.Components.Add(ticking);
        return panel;
    }

    static Column Team()
    {
        var name = Notice.Shout("Name", "", 56);
        ((Text)name).Plain = true;
        return Notice.Faded("Team", Curve.Linear((0, 0), (0.1f, 1), (0.8f, 1), (1, 0)), 3,
            fader => new TeamAnnouncement { Type = NotificationType.TeamNotification, TeamName = name, Fader = fader }, name);
    }

    static Column WinningWarning()
    {
        // The large text and the card are separate elements, both known to the notification, so it
        // can show one without the other.
        var (own, who, text, icons) = (Notice.Shout("Own", "", 48), Notice.Text(), Notice.Text(), ScoreIcons());
        own.Color = Look.Accent;
        var card = Notice.Card("Card", null, icons, who, text);
        // Does not use Standing, which would put everything into the card and show it for 5
        // instead of 3.
        return Notice.Faded("WinningWarning", standing, 3, fader => new WinningWarningNotification
        {
            Type = NotificationType.WinningWarning, Fader = fader, OwnText = own, Card = card, UserNameText = who, WarningText = text,
            WinningConditionImages = icons.Get<ScoreIcons>()!,
        }, own, card);
    }

    static Column FlagHighScore()
    {
        var (who, time) = (Notice.Text(), Pieces.Number());
        return Standing("FlagHighScore",
            fader => new FlagHighScoreNotification { Type = NotificationType.FlagHighScore, Fader = fader, UserNameText = who,
                TimeText = time },
            Pieces.Icon("trophy"), who, time);
    }

    static Column CurrentProgress()
    {
        var (left, icons) = (Notice.Text(), ScoreIcons());
        // The row of icons is content of the card, and its component is handed over as well.
        // ScoreIcons always mounts that component, so Get finds it.
        return Standing("CurrentProgress", fader => new CurrentProgressNotification
        {
            Type = NotificationType.CurrentProgress, Fader = fader, LeftText = left, WinningConditionImages = icons.Get<ScoreIcons>()!,
        }, icons, new Label("Have") { Text = "YOU HAVE", TextSize = TextLook.Caption.Size }, left);
    }

    /// <summary>
    /// The panel carries the notification, and the card inside is only the background.
    /// </summary>
    static Column Standing(string name, Func<NotificationFade, Notification> notification, params ReadOnlySpan<SceneObject> content) =>
        Notice.Faded(name, standing, 5, notification, Notice.Card("Card", null, content));

    internal static Row ScoreIcons()
    {
        var icons = new ScoreIcons();
        var row = new Row("Icons") { Components = { icons } };
        // The order here is the order on the screen. A type that is not listed gets no picture, so
        // a new way to score needs an entry.
        foreach (var (type, icon) in (ReadOnlySpan<(GameStatCounterType, string)>)
        [
            (GameStatCounterType.Kill, "kills"), (GameStatCounterType.OculusKill, "oculus"), (GameStatCounterType.Collectible, "star"),
            (GameStatCounterType.Flag, "flag"),
            (GameStatCounterType.TimeAttackFlag, "time"),
        ])
            row.Children.Add(icons.Icons[type] = Pieces.Icon(icon, Look.Accent));
        return row;
    }
}
