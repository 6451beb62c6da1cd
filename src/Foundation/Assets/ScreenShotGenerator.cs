using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Renders an image of a single object in front of the sky, with its own camera. Destroys itself afterwards.</summary>
public sealed class ScreenShotGenerator : Component
{
    const LayerFlags RenderLayers = LayerFlags.CamRotateTarget | LayerFlags.PlayerSelected;

    /// <summary>The position of copies while they are rendered, far from everything else.</summary>
    static readonly Vector3 studio = new(1000, 1000, 1000);

    /// <inheritdoc cref="Generate(SceneObject, Vector3, Vector3, Action{Texture}, bool, Func{Func{Texture}, Texture})"/>
    public static void Generate(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<byte[]> pngCallback, bool clone) =>
        Generate(target, cameraOffset, lookAtOffset, (Texture picture) =>
        {
            byte[] png = picture.EncodePng();
            picture.Destroy();
            pngCallback(png);
        }, clone);

    /// <summary>
    /// Calls back one frame later. The caller owns the texture. With <paramref name="clone"/>, an inactive copy is rendered and the object
    /// itself isn't touched.
    /// </summary>
    /// <param name="inLight">Renders the image with different lighting than the scene's.</param>
    public static void Generate(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<Texture> callback, bool clone,
        Func<Func<Texture>, Texture>? inLight = null)
    {
        var generator = SceneObject.Create("ScreenShotGenerator").Add<ScreenShotGenerator>();
        var model = clone ? MakeModel(target) : target;
        Log.Info($"Start generate screenshot of {target}");
        generator.StartRoutine(generator.TakePicture(model, cameraOffset, lookAtOffset, callback, clone, inLight ?? (static take => take())));
    }

    static SceneObject MakeModel(SceneObject target)
    {
        var copy = target.Copy(studio, Rotations.FromAngles(0, 180, 0));
        foreach (var component in copy.GetAllBelow<Component>(includeInactive: true))
            if (component is not (Renderer or Engine.Rect))
                component.Enabled = false;
        return copy;
    }

    IEnumerator TakePicture(SceneObject target, Vector3 cameraOffset, Vector3 lookAtOffset, Action<Texture> callback, bool isCopy,
        Func<Func<Texture>, Texture> inLight)
    {
        yield return Wait.EndOfFrame;
        var middle = target.Transform.GetVisibleBounds()?.Center ?? Vector3.Zero;
        Log.Info("Generate screen shot");
        var picture = inLight(() => Studio.TakePicture(target, part => LayerUtil.HasFlags(RenderLayers, 1 << part.Layer),
            Translate(middle, target.Transform, cameraOffset), Translate(middle, target.Transform, lookAtOffset)));
        if (isCopy)
            target.Destroy();
        Object.Destroy();
        callback(picture);
    }

    static Vector3 Translate(Vector3 point, Transform transform, Vector3 offset) =>
        point + transform.Right * offset.X + transform.Up * offset.Y + transform.Forward * offset.Z;
}
