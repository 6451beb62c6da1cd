namespace Pavuro.Foundation;

/// <summary>
/// Renders images of single objects. Its cameras only see the preview layer, which objects are on only while they are drawn.
/// </summary>
public static class Studio
{
    const int PictureSize = 512;

    const float PictureFieldOfView = 35;

    /// <summary>A clear afternoon, with light from the upper left.</summary>
    static readonly StudioLight daylight = new("#7088AB", (Color)"#FFE6BF" * 0.72f, new(0.59f, -0.67f, 0.46f));

    /// <summary>For images that are saved: lights the side that faces the camera.</summary>
    static readonly StudioLight portraitLight = daylight with { Direction = new(0.35f, -0.45f, 0.82f) };

    /// <summary>Creates a camera that only draws on request.</summary>
    public static Camera CreateCamera(SceneObject? stage, float fieldOfView) => SceneObject.Create("Camera", stage).Add(new Camera
    {
        Enabled = false, CullingMask = (int)LayerFlags.Preview, Background = Color.Clear, Fog = false, FieldOfView = fieldOfView,
        Light = daylight,
    });

    /// <summary>
    /// Scales a model by its longest side, rotates it from its upright position around its center, and returns that center.
    /// </summary>
    /// <param name="bounds">In the model's local space.</param>
    public static Vector3 Pose(Transform model, Bounds bounds, float size, float degrees)
    {
        model.LocalRotation = Quaternion.Identity;
        float largest = Vectors.MaxComponent(model.LocalScale * bounds.Size);
        if (largest > 0)
            model.LocalScale *= size / largest;
        var middle = model.ToWorld(bounds.Center);
        model.RotateAround(middle, Vector3.UnitY, degrees);
        return middle;
    }

    /// <summary>Draws a model that is otherwise hidden.</summary>
    /// <param name="layers">The layers of the visible parts.</param>
    public static void Draw(Camera eye, Transform model, LayerFlags layers)
    {
        Show(model, layers);
        eye.RenderNow();
        Hide(model, layers);
    }

    public static void Show(Transform model, LayerFlags layers) =>
        LayerUtil.SetLayerRecursively(model, (int)(layers | LayerFlags.Hidden), LayerUtil.GetLayerNumber(LayerFlags.Preview));

    public static void Hide(Transform model, LayerFlags layers) =>
        LayerUtil.SetLayerRecursively(model, (int)(layers | LayerFlags.Preview), LayerUtil.GetLayerNumber(LayerFlags.Hidden));

    /// <summary>Renders an image of an object that is in use, without visible side effects. The caller owns the texture.</summary>
    /// <param name="sky">The background. Null for the scene's own sky.</param>
    public static Texture TakePicture(SceneObject thing, Predicate<SceneObject> isShown, Vector3 from, Vector3 at, Material? sky = null)
    {
        var target = RenderTexture.Take(PictureSize, PictureSize, samples: 4);
        var eye = CreateCamera(null, PictureFieldOfView);
        (eye.Target, eye.Sky, eye.Light, eye.Near) = (target, sky, portraitLight, MathF.Max(0.005f, Vector3.Distance(from, at) / 50));
        eye.Transform.Position = from;
        eye.Transform.LookAt(at);
        var before = new List<(SceneObject Part, int Layer)>();
        Show(thing);
        try
        {
            eye.RenderNow();
            return target.Read();
        }
        finally
        {
            foreach (var (part, layer) in before)
                part.Layer = layer;
            eye.Object.Destroy();
            target.Return();
        }

        void Show(SceneObject part)
        {
            if (isShown(part))
            {
                before.Add((part, part.Layer));
                part.Layer = LayerUtil.GetLayerNumber(LayerFlags.Preview);
            }
            foreach (var child in part.Children)
                Show(child);
        }
    }
}
