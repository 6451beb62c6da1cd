using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Looks along its object's forward axis and draws the layers of its mask, into a texture or onto the screen.</summary>
public sealed class Camera : Component
{
    static readonly List<Camera> all = [];

    static readonly List<Camera> drawing = [];
    static DrawList? unseen;

    [Setting] float aspect, depth;
    [Setting] bool? shadows;

    static Camera() => Loop.DrawStep += DrawAll;

    /// <summary>From now on, every frame is drawn, even without a camera.</summary>
    internal static void Begin() { }

    /// <summary>The first camera that draws onto the screen, or null.</summary>
    public static Camera? Main => all.Find(camera => camera.Target is null);

    /// <summary>Whether something opaque covers the whole screen, so that nothing behind it needs to be drawn.</summary>
    public static bool IsScreenCovered { get; set; }

    /// <summary>The last frame that was drawn. Not every frame is.</summary>
    internal static int LastPicture { get; private set; } = -1;

    /// <summary>One bit per layer. At 0, the camera still clears, and so shows the sky.</summary>
    public int CullingMask { get; set; } = -1;

    /// <summary>The vertical angle in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.1f;

    public float Far { get; set; } = 1000;

    /// <summary>Half of the visible height for an orthographic camera. 0: perspective.</summary>
    public float OrthographicSize { get; set; }

    /// <summary>Cameras with lower values draw first.</summary>
    public float Depth
    {
        get => depth;
        set
        {
            depth = value;
            if (all.Remove(this))
                Enqueue();
        }
    }

    /// <summary>Whether the sun's shadows are drawn. By default, only on the screen.</summary>
    public bool Shadows
    {
        get => shadows ?? Target is null;
        set => shadows = value;
    }

    public bool Fog { get; set; } = true;

    /// <summary>The loss of color, from 0 to 1.</summary>
    public float Grayness { get; set; }

    /// <summary>For reflections on water: draws the world mirrored at this height, without anything below.</summary>
    public float? MirrorHeight { get; set; }

    /// <summary>Objects whose radius covers fewer pixels aren't drawn.</summary>
    public float MinPixels { get; set; }

    public CameraClear Clear { get; set; } = CameraClear.Sky;

    public Color Background { get; set; } = Color.Black;

    public RenderTexture? Target { get; set; }

    /// <summary>The camera's own sky. By default, the scene's sky.</summary>
    public Material? Sky { get; set; }

    /// <summary>The light that this camera uses. By default, the scene's own sun and sky.</summary>
    public StudioLight? Light { get; set; }

    /// <summary>If set, everything is drawn with this shader and the values of its own material.</summary>
    public Shader? ReplacementShader { get; set; }

    /// <summary>The width divided by the height. 0: same as the target.</summary>
    public float Aspect
    {
        get => aspect > 0 ? aspect : (float)PixelWidth / Math.Max(1, PixelHeight);
        set => aspect = value;
    }

    public int PixelWidth => Target?.Width ?? Screen.Width;

    public int PixelHeight => Target?.Height ?? Screen.Height;

    /// <summary>Called immediately before and after this camera draws. Handlers may change layers for this camera only.</summary>
    public event Action<Camera>? BeforeCull, AfterRender;

    public Matrix4x4 View
    {
        get
        {
            var rotation = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
            var view = Matrix4x4.CreateTranslation(-Transform.Position) * rotation;
            return MirrorHeight is { } height ? Matrix4x4.CreateReflection(new(Vector3.UnitY, -height)) * view : view;
        }
    }

    /// <summary>Transforms to clip space, with z from 0 (near) to w (far).</summary>
    public Matrix4x4 Projection => OrthographicSize > 0
        ? Matrix4x4.CreateOrthographicLeftHanded(OrthographicSize * 2 * Aspect, OrthographicSize * 2, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, Aspect, Near, Far);

    /// <summary>In pixels from the lower left. z is the distance along the camera's axis, which is negative behind it.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var viewport = WorldToViewport(point);
        return new(viewport.X * PixelWidth, viewport.Y * PixelHeight, viewport.Z);
    }

    /// <summary>From 0 to 1 over the image, from the lower left.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), Projection);
        float w = MathF.Abs(clip.W) < 1e-9f ? 1e-9f : clip.W;
        return new(clip.X / w * 0.5f + 0.5f, clip.Y / w * 0.5f + 0.5f, seen.Z);
    }

    public Ray ScreenToRay(Vector2 pixel)
    {
        var offset = PlaneOffset(pixel);
        if (OrthographicSize > 0)
            return new(Transform.ToWorld(new(offset.X * OrthographicSize, offset.Y * OrthographicSize, Near)), Transform.Forward);
        float height = MathF.Tan(FieldOfView * MathF.PI / 360);
        var direction = Vector3.Normalize(Transform.DirectionToWorld(new(offset.X * height, offset.Y * height, 1)));
        return new(Transform.Position, direction);
    }

    /// <summary>The world position of a pixel, at a distance along the camera's axis.</summary>
    public Vector3 ScreenToWorld(Vector2 pixel, float depth)
    {
        var offset = PlaneOffset(pixel) * (OrthographicSize > 0 ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * depth);
        return Transform.Position + Transform.DirectionToWorld(new(offset.X, offset.Y, depth));
    }

    Vector2 PlaneOffset(Vector2 pixel) =>
        new((pixel.X / PixelWidth * 2 - 1) * Aspect, pixel.Y / PixelHeight * 2 - 1);

    /// <summary>Immediately draws an image, even if the camera is disabled.</summary>
    public void RenderNow()
    {
        Raise(BeforeCull);
        var device = GraphicsDevice.Current;
        if (device is not null)
            device.Painter.Draw(this);
        else
            CullOnly();
        Raise(AfterRender);
        device?.Painter.Finish(this);
    }

    // Visibility also matters without a screen.
    void CullOnly()
    {
        RenderList.Refresh();
        (unseen ??= new()).Build(this, View * Projection, Transform.Position, Transform.Forward);
        Graphics.ForgetFor(this);
    }

    protected internal override void OnEnable() => Enqueue();

    protected internal override void OnDisable() => all.Remove(this);

    void Enqueue()
    {
        int place = all.FindIndex(other => other.depth > depth);
        all.Insert(place < 0 ? all.Count : place, this);
    }

    void Raise(Action<Camera>? call)
    {
        try
        {
            call?.Invoke(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
    }

    static void DrawAll()
    {
        var device = GraphicsDevice.Current;
        device?.BeginFrame();
        SphereCulling.UpdateAll();
        // Camera callbacks may enable and disable other cameras.
        drawing.AddRange(all);
        bool isSeen = !Window.IsHidden && !IsScreenCovered;
        foreach (var camera in drawing)
            if (camera.IsActiveAndEnabled && (isSeen || camera.Target is not null))
                camera.RenderNow();
        drawing.Clear();
        device?.Rehearsal.GoOn();
        Graphics.Draws.Clear();
        if (!Window.IsHidden)
            device?.DrawOverlay(onNothing: IsScreenCovered || Main is null);
        if (!Window.Rests)
            LastPicture = Time.Frame;
    }
}

public enum CameraClear
{
    Sky,
    Color,
    Depth,
    Nothing,
}
