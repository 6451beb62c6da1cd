using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Shared parts of the templates of world objects.</summary>
static class Kit
{
    internal static readonly int LogicLayer = LayerUtil.GetLayerNumber(LayerFlags.Logic),
        VolumeLayer = LayerUtil.GetLayerNumber(LayerFlags.IgnoreRaycast);

    /// <param name="parts">Refers to the objects below by name.</param>
    /// <param name="collider">Builders select the object with it.</param>
    internal static T Thing<T>(string name, T parts, Collider collider, params ReadOnlySpan<SceneObject> below) where T : ObjectTemplate
    {
        var thing = new SceneObject(name) { Components = { collider, parts } };
        foreach (var one in below)
            thing.Children.Add(one);
        (parts.Collider, parts.MeshRenderers) = (collider, [.. thing.GetAllBelow<MeshRenderer>(includeInactive: true)]);
        return parts;
    }

    internal static ObjectTemplate Thing(string name, Collider collider, params ReadOnlySpan<SceneObject> below) =>
        Thing(name, new ObjectTemplate(), collider, below);

    /// <summary>
    /// Moves all renderers to the layer that only builders see, and the collider for selecting to a layer that nobody collides with.
    /// </summary>
    internal static T ForBuilders<T>(this T parts) where T : ObjectTemplate
    {
        parts.Object.Layer = LogicLayer;
        foreach (var renderer in parts.Object.GetAllBelow<Renderer>(includeInactive: true))
            renderer.Object.Layer = LogicLayer;
        return parts;
    }

    internal static BoxCollider Box(float x, float y, float z, Vector3 center = default) => new() { Size = new(x, y, z), Center = center };

    /// <summary>Reports objects that enter. It needs its own object, which nothing else hits.</summary>
    internal static TriggerBoxEvents Volume(Collider collider)
    {
        collider.IsTrigger = true;
        var volume = new TriggerBoxEvents { TriggerCollider = collider };
        _ = new SceneObject("Volume") { Layer = VolumeLayer, Components = { collider, volume } };
        return volume;
    }

    internal static TriggerBoxEvents Volume(float x, float y, float z, Vector3 center = default) => Volume(Box(x, y, z, center));

    /// <summary>Position of the prices and other requirements.</summary>
    internal static SceneObject UseAnchor() => new("UseInteraction");

    /// <summary>Makes collected objects almost invisible.</summary>
    /// <param name="taken">The object to fade. By default, everything below the component's own object.</param>
    internal static GreyOutObjectScript Ghost(SceneObject? taken = null) =>
        new() { PickupObject = taken, GrayMaterial = MeshBuilder.Ghost, KeepsShade = false };

    /// <summary>A sound at the position of its object. It starts when the caller plays it.</summary>
    internal static AudioSource Sound(string name, float reach = 30)
    {
        var sound = new AudioSource { Clip = Assets.Sound(name), PlaysOnStart = false, SpatialBlend = 1, MinDistance = 2,
            MaxDistance = reach };
        _ = new SceneObject("Sound") { Components = { sound } };
        return sound;
    }

    /// <summary>Sets the local position in a declaration.</summary>
    internal static SceneObject At(this SceneObject thing, float x, float y, float z = 0)
    {
        thing.Transform.LocalPosition = new(x, y, z);
        return thing;
    }

    internal static SceneObject With(this SceneObject thing, params ReadOnlySpan<Component> components)
    {
        foreach (var component in components)
            thing.Add(component);
        return thing;
    }

    internal static SceneObject Holding(this SceneObject thing, params ReadOnlySpan<SceneObject> below)
    {
        foreach (var one in below)
            thing.Children.Add(one);
        return thing;
    }

    /// <summary>A closed circle on the ground.</summary>
    internal static Vector3[] Circle(int segments, float radius)
    {
        var points = new Vector3[segments + 1];
        for (int i = 0; i <= segments; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / segments);
            points[i] = new(sin * radius, 0, cos * radius);
        }
        return points;
    }

    /// <summary>A transparent object.</summary>
    internal static SceneObject Glass(string name, Mesh mesh, Color color, string shader = "LitFade") => new(name)
    {
        Components = { new MeshFilter { Mesh = mesh },
            new MeshRenderer { SharedMaterial = new(shader) { Color = color }, Shadows = ShadowMode.Off } },
    };

    /// <summary>A flat, glowing image that is visible from both sides.</summary>
    internal static SceneObject Shine(string name, string texture, Color color, float size) => new(name)
    {
        Transform = { LocalScale = new(size) },
        Components = { new MeshFilter { Mesh = Shapes.Card },
            new MeshRenderer { SharedMaterial = Glow(texture, color), Shadows = ShadowMode.Off } },
    };

    internal static Material Glow(string texture, Color color) =>
        new("Glow") { MainTexture = Assets.Texture($"effects/{texture}"), Color = color };

    /// <summary>A dashed line that shows builders a path or a relation. The owner sets its points.</summary>
    internal static LineRenderer Way(Color color) => new()
    {
        Width = 0.18f, StartColor = color, EndColor = color,
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture("lines/dashes") },
    };

    /// <summary>A rule of the world, of which there is only one: an icon on a pedestal.</summary>
    internal static ObjectTemplate Rule(string name, params ReadOnlySpan<Part> sign)
    {
        ReadOnlySpan<Part> pedestal =
        [
            Form.Box(Paint.Bark, 1, 0.22f, 1, 0.05f).At(0, -0.39f),
            Form.Box(Paint.Wood, 0.82f, 0.18f, 0.82f, 0.05f).At(0, -0.2f),
        ];
        return Thing(name, Box(1, 1.1f, 1, new(0, 0.05f, 0)),
            MeshBuilder.Object("Sign", MeshBuilder.Turned([.. pedestal, .. sign]))).ForBuilders();
    }

    /// <summary>Copies an icon to its position on both sides of a plaque.</summary>
    internal static Part[] OnPlaque(Part sign)
    {
        var front = sign.Scale(1, 1, 0.6f).At(-0.34f, 0, -0.05f);
        return [front, front.Turn(yaw: 180)];
    }

    /// <summary>A small board with an icon on the left and a number on the right, the same on both sides.</summary>
    internal static (TextMesh Front, TextMesh Back, SceneObject Board) Plaque(string name, string number, Part? sign = null,
        float width = 1.2f)
    {
        var parts = new List<Part>
        {
            Form.Box(Paint.Ink, width, 0.54f, 0.1f, 0.04f),
            Form.Box(Paint.Gold, width + 0.06f, 0.08f, 0.08f).At(0, -0.29f),
        };
        if (sign is { } drawn)
            parts.AddRange(OnPlaque(drawn));
        var (before, behind) = (Number(0), Number(180));
        return (before, behind, MeshBuilder.Object(name, [.. parts]).Holding(before.Object, behind.Object));

        TextMesh Number(float yaw)
        {
            var text = new TextMesh { Value = number, Size = 0.42f, Bold = true };
            _ = new SceneObject("Number")
            {
                Transform = { LocalPosition = Vector3.Transform(new(0.2f, 0, -0.07f), Rotations.FromAngles(0, yaw, 0)),
                    LocalAngles = new(0, yaw, 0) },
                Components = { text },
            };
            return text;
        }
    }
}
