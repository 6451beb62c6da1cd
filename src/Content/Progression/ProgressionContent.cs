using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ProgressionContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => LevelTemplates.Fill(pool);
}
