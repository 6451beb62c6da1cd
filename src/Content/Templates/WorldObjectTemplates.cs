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
            // Models set earlier survive, and a second run leaves filled properties alone.
            if (entry.GetValue(pool) is not null)
                continue;
            if (entry.PropertyType == typeof(SceneObject))
                entry.SetValue(pool, Cube(entry.Name, null));
            else if (entry.PropertyType == typeof(Material))
                entry.SetValue(pool, new Material("UnlitFade"));
            else if (entry.PropertyType.IsAssignableTo(typeof(Component)) && !entry.PropertyType.IsAbstract)
                entry.SetValue(pool, Cube(entry.Name, entry.PropertyType).Components.Last());
        }
        return pool;
    }

    static SceneObject Cube(string name, Type? holder)
    {
        var (renderer, collider) = (new MeshRenderer { SharedMaterial = new Material("Lit") }, new BoxCollider());
        var cube = new SceneObject(name) { Components = { new MeshFilter { Mesh = Shapes.Cube }, renderer, collider } };
        if (holder is null)
            return cube;
        // This needs a parameterless constructor and throws without one.
        var component = (Component)Activator.CreateInstance(holder)!;
        if (component is ObjectTemplate template)
            (template.MeshRenderers, template.Collider) = ([renderer], collider);
        // Add the component last, because Fill takes Components.Last() as the value.
        cube.Add(component);
        return cube;
    }
}
