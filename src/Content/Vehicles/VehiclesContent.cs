using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class VehiclesContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => VehicleTemplates.Fill(pool, touch);

    internal override void FillScreens(ModeScreens screens) => VehicleNotices.AddTo(screens.Notices);
}
