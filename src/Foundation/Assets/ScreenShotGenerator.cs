using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Takes a picture of one thing, before the sky, with a camera of its own. Its object is gone when the picture is taken.</summary>
public sealed class ScreenShotGenerator : Component
{
    const int Width = 512, Height = 512;

    const LayerFlags RenderLayers = LayerFlags.CamRotateTarget | LayerFlags.PlayerSelected;

    /// <summary>Where a copy stands for its picture: far from everything.</summary>
    static readonly Vector3 studio = new(1000, 1000, 1000);

    /// <summary>From the middle of the thing, along its own right, up and forward axes.</summary>
    public static Vector3 DefaultCameraOffset => new(-1, 0.5f, 2);

    /// <inheritdoc cref="Generate(SceneObject, Vector3, Vector3, Action{Texture}, bool)"/>
    public static void Generate(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<byte[]> pngCallback, bool clone) =>
        Generate(target, cameraOffset, lookAtOffset, (Texture picture) =>
        {
            byte[] png = picture.EncodePng();
            picture.Destroy();
            pngCallback(png);
        }, clone);

    /// <summary>
    /// The picture comes a frame later; whoever gets a texture owns it. With <paramref name="clone"/> a copy that does nothing stands
    /// model, and the thing itself stays untouched.
    /// </summary>
    public static void Generate(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<Texture> callback, bool clone)
    {
        var generator = SceneObject.Create("ScreenShotGenerator").Add<ScreenShotGenerator>();
        var model = clone ? MakeModel(target) : target;
        Log.Info($"Start generate screenshot of {target}");
        generator.StartRoutine(generator.TakePicture(model, cameraOffset, lookAtOffset, callback, clone));
    }

    static SceneObject MakeModel(SceneObject target)
    {
        var copy = target.Copy(studio, Rotations.FromAngles(0, 180, 0));
        foreach (var component in copy.GetAllBelow<Component>(includeInactive: true))
            if (component is not (Renderer or Engine.Rect))
                component.Enabled = false;
        return copy;
    }

    IEnumerator TakePicture(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<Texture> callback, bool isCopy)
    {
        var middle = target.Transform.GetVisibleBounds()?.Center ?? Vector3.Zero;
        var canvas = new RenderTexture(Width, Height);
        var camera = Object.Add(new Camera
        {
            Clear = CameraClear.Sky,
            Background = Color.Clear,
            FieldOfView = 35,
            Depth = -2,
            Aspect = 1,
            CullingMask = (int)LayerFlags.Preview,
            Target = canvas,
        });
        Transform.Position = Translate(middle, target.Transform, cameraOffset);
        Transform.LookAt(Translate(middle, target.Transform, lookAtOffset));

        // Only for this one picture: the thing itself belongs to the world's cameras again right after it.
        var moved = new List<(SceneObject Part, int Layer)>();
        camera.BeforeCull += _ => MoveToPreview(target, moved);
        camera.AfterRender += _ =>
        {
            foreach (var (part, layer) in moved)
                part.Layer = layer;
            moved.Clear();
        };
        yield return Wait.EndOfFrame;

        Log.Info("Generate screen shot");
        var picture = canvas.Read();
        camera.Target = null;
        camera.Enabled = false;
        canvas.Destroy();
        if (isCopy)
            target.Destroy();
        Object.Destroy();
        callback(picture);
    }

    static void MoveToPreview(SceneObject part, List<(SceneObject, int)> moved)
    {
        if (((1 << part.Layer) & (int)RenderLayers) != 0)
        {
            moved.Add((part, part.Layer));
            part.Layer = BitOperations.TrailingZeroCount((int)LayerFlags.Preview);
        }
        foreach (var child in part.Children)
            MoveToPreview(child, moved);
    }

    static Vector3 Translate(Vector3 point, Transform transform, Vector3 offset) =>
        point + transform.Right * offset.X + transform.Up * offset.Y + transform.Forward * offset.Z;
}
