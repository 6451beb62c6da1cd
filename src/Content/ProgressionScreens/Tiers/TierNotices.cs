/*
 * Adds the notification of an unlocked tier to the middle of the screen: a shining emblem above a
 * text, both filled in by TierUnlockedNotification.
 */
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

static class TierNotices
{
    /// <summary>
    /// The posted type has to be the one that Unlocked sets on its component.
    /// </summary>
    internal static void AddTo(NotificationSlots places) =>
        places.Middle.Add(Unlocked(), show => show.Post(NotificationType.TierUnlocked, (NotificationKey.Amount, 2)));

    /// <summary>Has no panel, because the player is in the middle of a game.</summary>
    static Column Unlocked()
    {
        var ((sign, emblem), text) = (TierPieces.ShiningEmblem(150), Notice.Shout("Text", "", 40));
        return new("TierUnlocked")
        {
            Spacing = Look.Normal, Align = Align.Center,
            Components = { new TierUnlockedNotification { Type = NotificationType.TierUnlocked, Emblem = emblem, TierUnlockedText = text },
                new NotificationMotion(), new NotificationSlideOut() },
            Children = { sign, text },
        };
    }
}
