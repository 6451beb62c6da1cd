using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The pool with all templates that the game copies.</summary>
public static class GameTemplates
{
    /// <param name="touch">For players with a touch screen.</param>
    public static SceneObject Pool(bool touch = false) => Pool(ModuleContents.Create(), touch);

    internal static SceneObject Pool(IEnumerable<ModuleContent> areas, bool touch = false)
    {
        var pool = new TemplatePool { EnumPoolManager = new() };
        foreach (var area in areas)
            area.FillPool(pool, touch);
        return new("TemplatePool") { Components = { pool },
            Children = { new SceneObject("Pools") { Components = { pool.EnumPoolManager } } } };
    }
}
