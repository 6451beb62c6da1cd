namespace Pavuro.Client.UI;

/// <summary>
/// Renders the world at half the resolution while it is enabled, for slow machines. Screens keep their full resolution. Attached to the
/// camera.
/// </summary>
public sealed class ScreenSizeOptimizer : Component
{
    /// <summary>The minimum width of the rendered image.</summary>
    public int MinWidthInPixels { get; set; } = 800;

    Camera? camera;
    RenderTexture? renderTarget;
    RawImage? picture;

    static int Smaller(int pixels, int least) => Math.Min(pixels, Math.Max(pixels / 2, least));

    protected override void OnEnable()
    {
        camera = Get<Camera>()!;
        camera.BeforeCull += Begin;
        camera.AfterRender += End;
        // Behind all screens.
        picture = new Overlay("SmallerWorld") { Order = int.MinValue,
            Children = { new TextureView("Picture") { Anchor = Anchor.Fill } } }.Copy().GetBelow<RawImage>();
    }

    protected override void OnDisable()
    {
        camera!.BeforeCull -= Begin;
        camera.AfterRender -= End;
        picture.OrNull()?.Object.Root.Destroy();
        renderTarget.OrNull()?.Return();
        renderTarget = null;
    }

    void Begin(Camera drawing)
    {
        int width = Smaller(Screen.Width, MinWidthInPixels), height = (int)((float)Screen.Height / Screen.Width * width);
        if (renderTarget == null || renderTarget.Width != width || renderTarget.Height != height)
        {
            renderTarget.OrNull()?.Return();
            renderTarget = RenderTexture.Take(width, height);
            picture!.Texture = renderTarget;
        }
        bool shadows = drawing.Shadows;
        drawing.Target = renderTarget;
        drawing.Shadows = shadows;
    }

    // Other code expects the main camera to render to the screen.
    void End(Camera drawing) => drawing.Target = null;
}
