/*
 * Adds a card to the hint notices that warns of an overheating jetpack, with a delegate that posts
 * the same notification type as a sample.
 */
using Pavuro.Client.Vehicles;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>What vehicles warn of.</summary>
static class VehicleNotices
{
    internal static void AddTo(NoticePlaces notices) => notices.Hints.Add(Overheating(), show => show.Post(NotificationType.JetPackOverheating));

    static Row Overheating() => Notice.Card("Overheating", new JetPackOverheatNotification { Type = NotificationType.JetPackOverheating }, Pieces.Icon("warning", Look.Warning),
        new Label("Text") { Text = TM.N_("Your jetpack is overheating!") });
}
