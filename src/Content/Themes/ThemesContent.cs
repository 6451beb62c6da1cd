using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ThemesContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => SurroundingsTemplates.Fill(pool);

    internal override void FillGame(SceneObject root, List<SceneObject> others)
    {
        others.Add(WaterTemplates.Manager());
        root.Add(new ThemeRepository());
    }
}
