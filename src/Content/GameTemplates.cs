using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The pool with everything that the game copies.</summary>
public static class GameTemplates
{
    /// <param name="touch">For players who steer with their fingers.</param>
    public static SceneObject Pool(bool touch = false)
    {
        var pools = new EnumPoolManager { Pools = PooledEffects.All() };
        var pool = new TemplatePool { EnumPoolManager = pools };
        LogicTemplates.Fill(pool);
        MechanismTemplates.Fill(pool);
        GameModeTemplates.Fill(pool);
        SurroundingsTemplates.Fill(pool);
        NpcTemplates.Fill(pool);
        VehicleTemplates.Fill(pool, touch);
        ItemTemplates.Fill(pool);
        AvatarTemplates.Fill(pool, touch);
        EffectTemplates.Fill(pool);
        EditorTemplates.Fill(pool);
        return new("TemplatePool") { Components = { pool }, Children = { new SceneObject("Pools") { Components = { pools } } } };
    }
}
