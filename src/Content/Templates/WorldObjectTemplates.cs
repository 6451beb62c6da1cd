using System.Reflection;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>What the kinds of world objects look like. So far each is a plain cube; the real ones take their places one by one.</summary>
public static class WorldObjectTemplates
{
    public static TemplatePool Fill(TemplatePool pool)
    {
        foreach (var entry in typeof(TemplatePool).GetProperties(BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.Instance))
        {
            if (entry.GetValue(pool) is not null)
                continue;
            if (entry.PropertyType == typeof(ObjectTemplate))
                entry.SetValue(pool, Cube(entry.Name).Get<ObjectTemplate>());
            else if (entry.PropertyType == typeof(SceneObject))
                entry.SetValue(pool, Cube(entry.Name));
            else if (entry.PropertyType == typeof(Material))
                entry.SetValue(pool, new Material("UnlitFade"));
        }
        return pool;
    }

    static SceneObject Cube(string name)
    {
        var (renderer, collider) = (new MeshRenderer { SharedMaterial = new Material("Lit") }, new BoxCollider());
        return new(name)
        {
            Components = { new MeshFilter { Mesh = Shapes.Cube }, renderer, collider, new ObjectTemplate { MeshRenderers = [renderer], Collider = collider } },
        };
    }
}
