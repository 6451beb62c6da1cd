/*
 * Adds the tip and the notices about joining and leaving to the notification slots, each with a
 * sample that posts its type. The template's Type and the posted type must agree. Player serves
 * both player notices and differs only in the component it is given.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Social;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Notifications about other players.</summary>
static class PlayerNotices
{
    internal static void AddTo(NotificationSlots notices)
    {
        notices.Hints.Add(Tip(),
            show => show.Post(NotificationType.PlayerTip, (NotificationKey.Text, "Hold shoot button to remove cubes.")));
        // Actors 1 and 2 are players that the fake session of ScreensScene has added.
        notices.News.Add(Player(new PlayerJoinedNotification { Type = NotificationType.PlayerJoined }),
            show => show.Post(NotificationType.PlayerJoined, (NotificationKey.Actor, 1)));
        notices.News.Add(Player(new PlayerLeftNotification { Type = NotificationType.PlayerLeft }),
            show => show.Post(NotificationType.PlayerLeft, (NotificationKey.Actor, 2)));
    }

    static Column Tip()
    {
        var text = Notice.Text();
        // The curve rises within the first 3 percent, stays at 1 until 95 percent and then falls
        // to 0.
        var panel = Notice.Faded("Tip", Curve.Linear((0, 0), (0.03f, 1), (0.95f, 1), (1, 0)), 8,
            fader => new PlayerTipNotification { Type = NotificationType.PlayerTip, TipText = text, Fader = fader }, Notice.Card("Card",
                null, Pieces.Icon("info"), text));
        return panel;
    }

    static Row Player(PlayerNotification notification)
    {
        var (badge, friend, text) = (AccountPieces.LevelPicture(36), Pieces.Icon("friend", Look.Confirm), Notice.Text());
        (notification.NameLabel, notification.FriendPlayerFrame, notification.BadgeImage) =
            (text, friend, badge.Get<LevelRequirementPanel>()!);
        return Notice.Card($"{notification.Type}", notification, badge, friend, text);
    }
}
