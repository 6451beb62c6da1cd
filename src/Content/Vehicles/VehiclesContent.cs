/*
 * Supplies the vehicle templates, a speed label for the play display and a jetpack overheating
 * card for the hints, where the registered action posts the matching notification type.
 */
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

sealed class VehiclesContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => VehicleTemplates.Fill(pool, touch);

    internal override void FillScreens(ModeScreens screens) =>
        screens.Notices.Hints.Add(Overheating(), show => show.Post(NotificationType.JetPackOverheating));

    internal override void FillPlay(PlayModeScreens screens) => screens.Display.Add(Speed());

    static Label Speed()
    {
        var group = new CanvasGroup();
        var label = new Label("Speed") { Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Text = "", Plain = true,
            Look = TextLook.Number, Components = { group } };
        // Handed the Text that the label already carries and the group placed on it, so the meter
        // and the label work on the same instances.
        label.Add(new SpeedOMeter { SpeedGroup = group, SpeedText = label.Get<Text>()! });
        return label;
    }

    static Row Overheating() => Notice.Card("Overheating", new JetPackOverheatNotification { Type = NotificationType.JetPackOverheating },
        Pieces.Icon("warning", Look.Warning),
        new Label("Text") { Text = TM.N_("Your jetpack is overheating!") });
}
