/*
 * Fills the pool with the NPC templates, the same for touch.
 */
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class NpcsContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => NpcTemplates.Fill(pool);
}
