using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

sealed class VehiclesContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => VehicleTemplates.Fill(pool, touch);

    internal override void FillScreens(ModeScreens screens) => screens.Notices.Hints.Add(Overheating(), show => show.Post(NotificationType.JetPackOverheating));

    static Row Overheating() => Notice.Card("Overheating", new JetPackOverheatNotification { Type = NotificationType.JetPackOverheating }, Pieces.Icon("warning", Look.Warning),
        new Label("Text") { Text = TM.N_("Your jetpack is overheating!") });
}
