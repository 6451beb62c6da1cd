namespace Pavuro.Client.World;

/// <summary>
/// Renders a single model to an image on the screen. The model is far away from the world, where only its own camera sees it. Nothing is
/// rendered while the image is hidden.
/// </summary>
public abstract class Previewer : Component
{
    // Set by the template.

    public required RawImage Picture { get; set; }

    /// <summary>The previews that this one alternates with.</summary>
    protected abstract PreviewGroup Group { get; }

    protected SceneObject? Stage { get; private set; }

    protected Camera? Camera { get; private set; }

    protected override void OnCreate() => Picture.Enabled = false;

    protected override void OnEnable()
    {
        Group.Add(this);
        Stage.OrNull()?.SetActive(true);
    }

    protected override void OnDisable()
    {
        Group.Remove(this);
        Stage.OrNull()?.SetActive(false);
    }

    // Not in OnDisable, because a closing window still shows its last image for a moment.
    protected override void OnDestroy() => Clear();

    /// <summary>Creates an empty stage with a camera.</summary>
    protected void SetStage(Vector3 place, float fieldOfView)
    {
        Stage = SceneObject.Create("Preview");
        Stage.Transform.Position = place;
        Camera = Studio.CreateCamera(Stage, fieldOfView);
        Camera.Clear = CameraClear.Color;
    }

    /// <summary>Matches the render texture to the image's size in pixels. Returns true if the texture is new.</summary>
    protected bool FitPicture()
    {
        var size = Picture.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        if (width <= 0 || height <= 0 || Camera!.Target.OrNull() is { } present && present.Width == width && present.Height == height)
            return false;
        Camera!.Target.OrNull()?.Return();
        Picture.Texture = Camera.Target = RenderTexture.Take(width, height, samples: 2);
        return Picture.Enabled = true;
    }

    protected virtual void Clear()
    {
        Camera.OrNull()?.Target.OrNull()?.Return();
        Stage.OrNull()?.Destroy();
        (Stage, Camera) = (null, null);
    }
}
