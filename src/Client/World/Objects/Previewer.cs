namespace Pavuro.Client.World;

/// <summary>
/// Shows a model alone in a picture on the screen. It stands far from the world, where only its own camera sees it, and does nothing while
/// the picture is hidden.
/// </summary>
public abstract class Previewer : Component
{
    // The template says this.

    public required RawImage Picture { get; set; }

    /// <summary>Those with which it takes turns.</summary>
    protected abstract PreviewGroup Group { get; }

    protected SceneObject? Stage { get; private set; }

    protected Camera? Camera { get; private set; }

    protected override void OnCreate() => Picture.Enabled = false;

    protected override void OnEnable()
    {
        Group.Add(this);
        Stage.OrNone()?.SetActive(true);
    }

    protected override void OnDisable()
    {
        Group.Remove(this);
        Stage.OrNone()?.SetActive(false);
    }

    // A window that closes shows its last picture for a moment.
    protected override void OnDestroy() => Clear();

    /// <summary>An empty one, with its camera.</summary>
    protected void SetStage(Vector3 place, float fieldOfView)
    {
        Stage = SceneObject.Create("Preview");
        Stage.Transform.Position = place;
        Camera = Studio.CreateCamera(Stage, fieldOfView);
        Camera.Clear = CameraClear.Color;
    }

    /// <summary>Gives it as many pixels as the picture has on this screen. True when that is new.</summary>
    protected bool FitPicture()
    {
        var size = Picture.Rect.Size * (Object.GetAbove<Canvas>()?.Scale ?? 1);
        int width = (int)MathF.Round(size.X), height = (int)MathF.Round(size.Y);
        if (width <= 0 || height <= 0 || Camera!.Target.OrNone() is { } present && present.Width == width && present.Height == height)
            return false;
        Camera!.Target.OrNone()?.Return();
        Picture.Texture = Camera.Target = RenderTexture.Take(width, height, depthBits: 16, samples: 2);
        return Picture.Enabled = true;
    }

    protected virtual void Clear()
    {
        Camera.OrNone()?.Target.OrNone()?.Return();
        Stage.OrNone()?.Destroy();
        (Stage, Camera) = (null, null);
    }
}
