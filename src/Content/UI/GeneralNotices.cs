/*
 * Registers shared notifications in the slots of the score, the middle, the hints and the news.
 * Each registration pairs a panel with an action that brings up an example of it. The panels are
 * put together from the pieces in Notice, and each carries a component whose Type tells which
 * notification it displays.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Notifications that several modules use.</summary>
static class GeneralNotices
{
    internal static void AddTo(NotificationSlots notices)
    {
        notices.Score.Add(KillPrimary(), show => show.Post(NotificationType.KillPrimary));
        notices.Middle.Add(WaitCountdown(), show =>
        {
            // The game state is changed before the notice is posted, so the countdown appears in a
            // round that has ended.
            QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded,
                QBNetworkGame.ServerTimeInMilliSeconds, 2500, fromSnapshot: true);
            show.Post(NotificationType.WaitCountDown);
        });
        notices.Hints.Add(Instruction(),
            _ => NotificationController.PushNoticationInstruction("Climb the lighthouse", (NotificationLifetime)3));
        // One panel is tried with two messages, a short one with markup and a long one.
        notices.News.Add(Modal(), _ =>
        {
            NotificationController.PushNotification("<b>Max</b> accepted your friend request!", null, 2);
            NotificationController.PushNotification(ScreenShow.LongText, null, 2);
        });
    }

    static Column KillPrimary()
    {
        // With a duration of 2 seconds, the curve gives full visibility from 0.2 to 1.4 seconds.
        var score = Notice.Shout("Score", TM.N_("Score +1"), 48);
        return Notice.Faded("KillPrimary", Curve.Linear((0, 0), (0.1f, 1), (0.7f, 1), (1, 0)), 2,
            fader => new KillPrimaryNotification { Type = NotificationType.KillPrimary, Fader = fader }, score);
    }

    static Column WaitCountdown()
    {
        var (count, ticking) = (Notice.Shout("Count", "", 120), Notice.Ticking());
        // Stays visible during the countdown, and fades out with the last word.
        var panel = Notice.Faded("WaitCountdown", Curve.Linear((0, 0), (0.1f, 1), (0.75f, 1), (1, 0)), 3,
            fader => new WaitCountdownNotification { Type = NotificationType.WaitCountDown, CountdownText = count, CountDownFader = fader,
                Ticking = ticking, StartSound = Notice.Start }, count);
        // The notification only refers to the audio source; it must also be a component of the
        // panel to belong to the scene.
        panel.Components.Add(ticking);
        return panel;
    }

    static Column Instruction()
    {
        var text = Notice.Text();
        text.TextSize = TextLook.Header.Size;
        // The same group is a component of the column and a reference in the message, which can
        // thus change the alpha of the whole panel.
        var group = new CanvasGroup();
        return new("Instruction")
        {
            Components = { group,
                new InstructionMessage { Type = NotificationType.FirstTimeXPRewarded, CanvasGroup = group, Text = text } },
            Children = { Notice.Card("Card", null, text) },
        };
    }

    static Row Modal()
    {
        var icon = new Picture("Icon") { Size = new(32), Color = Look.Accent };
        var text = Notice.Text();
        // Colors assigns a special color to the crystal icon; the picture itself starts with the
        // accent color.
        return Notice.Card("Message",
            new ModalNotification { Type = NotificationType.ModalNotification, Text = text, Icon = icon,
                DefaultSprite = Assets.Texture("icons/star"), Colors = new() { [Assets.Texture("icons/crystal")] = Pieces.Crystal } }, icon, text);
    }
}
