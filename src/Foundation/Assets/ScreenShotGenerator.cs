using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Takes a picture of one thing, before the sky, with a camera of its own. Its object is gone when the picture is taken.</summary>
public sealed class ScreenShotGenerator : Component
{
    const LayerFlags RenderLayers = LayerFlags.CamRotateTarget | LayerFlags.PlayerSelected;

    /// <summary>Where a copy stands for its picture: far from everything.</summary>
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
    /// The picture comes a frame later; whoever gets a texture owns it. With <paramref name="clone"/> a copy that does nothing stands
    /// model, and the thing itself stays untouched.
    /// </summary>
    /// <param name="inLight">Takes the picture in another light than the scene's.</param>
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
