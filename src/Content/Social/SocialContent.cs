using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class SocialContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => ChatTemplates.Fill(pool);

    internal override void FillScreens(ModeScreens screens) => PlayerNotices.AddTo(screens.Notices);
}
