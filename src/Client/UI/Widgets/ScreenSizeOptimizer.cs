namespace Pavuro.Client.UI;

/// <summary>
/// While it is enabled, the world is drawn with half as many pixels along each side, for machines that are too slow for it. Screens stay
/// as sharp as ever. Sits on the camera.
/// </summary>
public sealed class ScreenSizeOptimizer : Component
{
    /// <summary>Nobody is left with a picture narrower than this.</summary>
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
        picture.OrNone()?.Object.Root.Destroy();
        renderTarget.OrNone()?.Return();
        renderTarget = null;
    }

    void Begin(Camera drawing)
    {
        int width = Smaller(Screen.Width, MinWidthInPixels), height = (int)((float)Screen.Height / Screen.Width * width);
        if (renderTarget == null || renderTarget.Width != width || renderTarget.Height != height)
        {
            renderTarget.OrNone()?.Return();
            renderTarget = RenderTexture.Take(width, height);
            picture!.Texture = renderTarget;
        }
        bool shadows = drawing.Shadows;
        drawing.Target = renderTarget;
        drawing.Shadows = shadows;
    }

    // Everybody else takes the player's eye for one that looks at the screen.
    void End(Camera drawing) => drawing.Target = null;
}
