/*
 * Lays out the templates of the content modules as an exhibition. Build asks Templates for what a
 * module puts into a pool, then yields a square, a title and the objects, which Stand sets on the
 * ground, with their labels. The squares follow one another along z, and a camera place is noted
 * for each. Templates turns materials into painted boxes and short effects into fountains, so that
 * they can be seen too.
 */
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// One copy of each object that worlds can contain, with a square for each module. The number keys and N go from one square to the next.
/// </summary>
static class ObjectsScene
{
    const int Columns = 6;
    const float Apart = 3.2f, Yaw = 210;

    internal static IEnumerable<SceneObject> Build()
    {
        // Filled while the squares are yielded, so the camera that takes these places has to come
        // last.
        var places = new List<(Vector3, float, float)>();
        yield return Daylight.Create(48);
        yield return Board("Lawn", new(0, -0.02f, 0), new(500, 1, 500), "#7DBE5C");
        float z = 0;
        foreach (var area in ModuleContents.Create())
        {
            var shown = Templates(area);
            if (shown.Length == 0)
                continue;
            // Rounds up, so 7 objects take 2 rows. More rows raise the camera and tilt it further
            // down: 2 rows give a height of 5.8 and a pitch of 18.
            int rows = (shown.Length + Columns - 1) / Columns;
            float width = Columns * Apart, depth = rows * Apart * 1.3f;
            places.Add((new(0, 3.6f + rows * 1.1f, z - 12f), 14 + rows * 2, 0));
            yield return Board("Square", new(0, 0, z + depth / 2 - Apart * 0.65f), new(width + 1, 1, depth + 1), "#E2D2AE");
            yield return Label(area.GetType().Name.Replace("Content", ""), new(0, 0.5f, z - Apart * 0.65f - 1), 0.7f);
            for (int i = 0; i < shown.Length; i++)
            {
                // Centres the six columns on x 0 and sets rows 4.16 apart. Object 7 is in column 1
                // of row 1, at x -4.8 and 4.16 beyond z.
                var place = new Vector3((i % Columns - (Columns - 1) / 2f) * Apart, 0, z + i / Columns * Apart * 1.3f);
                yield return Stand(shown[i], place);
                yield return Label(shown[i].Name.Replace("Template", "").Replace("QB", "").Replace("Material", "").Replace("LogicCube", ""),
                    place + new Vector3(0, 0.14f, -1.55f), 0.22f);
            }
            // Moves on by the depth of this square plus a gap of 14. Modules with nothing to show
            // skip this and leave no hole.
            z += depth + 14;
        }
        yield return new SceneObject("Camera") { Components = { new Camera { Far = 300, FieldOfView = 50 },
            new FlyingCamera { Places = [.. places] } } };
    }

    static SceneObject[] Templates(ModuleContent area)
    {
        // A new pool for each module, so the entries found below come from that module alone.
        var pool = new TemplatePool { EnumPoolManager = new() };
        area.FillPool(pool, touch: false);
        var templates = new List<SceneObject>();
        foreach (var (name, entry) in pool.Entries)
        {
            var template = entry switch
            {
                SceneObject thing => thing,
                Component part => part.Object,
                Material material => Kit.Glass("", Shapes.SoftBox(new(0.8f), 0.05f), Color.White).Painted(material),
                _ => null,
            };
            // Leaves out settings and elements of screens.
            if (template == null || template.GetBelow<Renderer>() is null)
                continue;
            // The label in Build shows this name, so the pool entry's name replaces the object's
            // own.
            template.Name = name;
            // An effect that removes itself would be gone after one showing, so a Fountain stands
            // in its place and makes copies of it.
            templates.Add(template.Get<DestroyOnParticleSystemFinish>() is null
                ? template
                : new(name) { Components = { new Fountain { Template = template } } });
        }
        return [.. templates];
    }

    /// <summary>
    /// Changes the object it is given and returns it for chaining. The object must have a
    /// MeshRenderer itself, not just below it.
    /// </summary>
    static SceneObject Painted(this SceneObject thing, Material material)
    {
        thing.Get<MeshRenderer>()!.SharedMaterial = material;
        return thing;
    }

    /// <summary>Puts an object on the ground with the lowest visible part.</summary>
    static SceneObject Stand(SceneObject template, Vector3 place)
    {
        // Starting at 0 means objects are raised but not lowered: a lowest point of -0.4 gives a y
        // of 0.4, while one that begins above its origin keeps floating.
        float lowest = 0;
        foreach (var renderer in template.GetAllBelow<MeshRenderer>())
            if (renderer.Get<MeshFilter>()?.Mesh != null)
                lowest = MathF.Min(lowest, renderer.Bounds.Min.Y);
        // Counts a box collider on the root as well, which may reach lower than the meshes or be
        // there without one.
        if (template.Get<Collider>() is BoxCollider box)
            lowest = MathF.Min(lowest, box.Center.Y - box.Size.Y / 2);
        template.Transform.LocalPosition = place with { Y = -lowest };
        template.Transform.LocalAngles = new(0, Yaw, 0);
        // These need a world, or a player who holds or follows them.
        foreach (var part in template.GetAllBelow<Component>(includeInactive: true))
            part.Enabled &= part is not (QBComponent or PickupItem or ObjectEnabler or ObjectiveArrow);
        // Other objects would set the points of these lines.
        foreach (var line in template.GetAllBelow<LineRenderer>())
            if (line.Points.Length == 0)
                line.Points = [place + new Vector3(-1.2f, 0.8f, 0), place + new Vector3(1.2f, 0.8f, 0)];
        return template;
    }

    static SceneObject Board(string name, Vector3 place, Vector3 size, Color color) => new(name)
    {
        Transform = { LocalPosition = place, LocalScale = size },
        Components = { new MeshFilter { Mesh = Shapes.Plate },
            new MeshRenderer { SharedMaterial = new("Lit") { Color = color }, Shadows = ShadowMode.Off } },
    };

    static SceneObject Label(string text, Vector3 place, float size) => new("Label")
    {
        Transform = { LocalPosition = place },
        Components = { new TextMesh { Value = text, Size = size, Bold = true, Color = Paint.Ink } },
    };
}
