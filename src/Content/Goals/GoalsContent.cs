/*
 * Fills the pool of templates by handing it to GoalTemplates, whether or not touch is set.
 */
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class GoalsContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => GoalTemplates.Fill(pool);
}
