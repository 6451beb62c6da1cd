namespace Pavuro.Foundation;

/// <summary>
/// For pictures of a thing alone. Cameras here see only the layer of previews, on which a thing lies just while they draw it.
/// </summary>
public static class Studio
{
    const int PictureSize = 512;

    const float PictureFieldOfView = 35;

    /// <summary>A clear afternoon, from the upper left.</summary>
    static readonly StudioLight daylight = new("#7088AB", (Color)"#FFE6BF" * 0.72f, new(0.59f, -0.67f, 0.46f));

    /// <summary>For pictures that are kept: it falls on what looks at the camera.</summary>
    static readonly StudioLight portraitLight = daylight with { Direction = new(0.35f, -0.45f, 0.82f) };

    /// <summary>Draws when it is told to.</summary>
    public static Camera CreateCamera(SceneObject? stage, float fieldOfView) => SceneObject.Create("Camera", stage).Add(new Camera
    {
        Enabled = false, CullingMask = (int)LayerFlags.Preview, Background = Color.Clear, Fog = false, FieldOfView = fieldOfView,
        Light = daylight,
    });

    /// <summary>
    /// Gives a model its size, by its longest side, and turns it from its straight position about its middle, which it returns.
    /// </summary>
    /// <param name="bounds">In the model's own space.</param>
    public static Vector3 Pose(Transform model, Bounds bounds, float size, float degrees)
    {
        model.LocalRotation = Quaternion.Identity;
        float largest = Vectors.Largest(model.LocalScale * bounds.Size);
        if (largest > 0)
            model.LocalScale *= size / largest;
        var middle = model.ToWorld(bounds.Center);
        model.RotateAround(middle, Vector3.UnitY, degrees);
        return middle;
    }

    /// <summary>A model that nobody sees otherwise.</summary>
    /// <param name="layers">Of the parts that are seen.</param>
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

    /// <summary>A picture of a thing that others see and work with, who notice nothing. The caller owns it.</summary>
    /// <param name="sky">What stands behind it; the scene's own sky if none.</param>
    public static Texture TakePicture(SceneObject thing, Predicate<SceneObject> isShown, Vector3 from, Vector3 at, Material? sky = null)
    {
        var target = RenderTexture.Take(PictureSize, PictureSize, depthBits: 16, samples: 4);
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
