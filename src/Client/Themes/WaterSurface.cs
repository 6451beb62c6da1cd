namespace Pavuro.Client.Themes;

/// <summary>
/// The surface of the sea, as far as one can see. It throws back the sky, and in high definition also what stands around.
/// </summary>
public sealed class WaterSurface : Component
{
    /// <summary>The picture in the water needs no detail: the waves blur it.</summary>
    const int MirrorShare = 3;

    /// <summary>What is farther away is too low over the horizon to be seen in the water.</summary>
    const float MirrorFar = 170;

    /// <summary>The waves swallow whatever has fewer pixels in the mirror.</summary>
    const float MirrorPixels = 7;

    /// <summary>
    /// The mirror is drawn in every fourth frame only, or in every eighth. Until then its picture stays where it lay on the water.
    /// </summary>
    static int MirrorFrames => Graphics.IsByProcessor ? 8 : 4;

    /// <summary>
    /// So many metres from where it was taken the picture shows what isn't there. Who comes farther before the next one sees the sky alone
    /// until his way is short again: a picture now and then would flicker.
    /// </summary>
    const float LongestWay = 8, ShortWay = 6;

    /// <summary>Its picture is larger than the player's, who may have turned a little by then.</summary>
    const float WiderView = 1.2f;

    /// <summary>From this height on the mirror shows nothing but sky.</summary>
    const float MirrorHeight = 40;

    /// <summary>Everything else that one can see through is drawn over the water, or a splash would vanish in it.</summary>
    const int BeforeOthers = 2900;

    static readonly Shader shader = Shader.Register("Water", ShaderText.Read(typeof(WaterSurface), "Water"),
        ShaderState.Fade with { OneSided = false });
    static readonly Shader mirrorShader = Shader.Register("WaterMirror", "#define MIRROR\n" + shader.Source, shader.State);
    static readonly Shader paneShader = Shader.Register("Underwater", ShaderText.Read(typeof(WaterSurface), "Underwater"),
        ShaderState.Fade with { OneSided = false, DepthTest = false });

    Camera mirror = null!;
    RenderTexture? picture;
    int nextMirror = int.MinValue;
    Vector3 takenFrom;
    bool isTooFast;

    public required MeshRenderer Renderer { get; set; }

    /// <summary>0: the sky alone, 1: everything.</summary>
    public int Mode { get; set; } = 1;

    public Material Material => Renderer.Material;

    public static Material CreateMaterial(Texture waves)
    {
        var material = new Material(shader) { Name = "Water", Queue = BeforeOthers };
        // Each pixel looks at them five times.
        if (Graphics.IsByProcessor)
            waves.Filter = TextureFilter.Bilinear;
        material.SetTexture("_BumpMap", waves);
        return material;
    }

    /// <summary>For the pane before an eye in the water.</summary>
    public static Material CreatePaneMaterial() => new(paneShader) { Name = "Underwater", Queue = 4000 };

    protected override void OnCreate()
    {
        mirror = SceneObject.Create("Mirror", Object).Add(new Camera { Enabled = false, Shadows = false, LeastPixels = MirrorPixels });
        Renderer.AsksWhetherSeen = true;
        ShowPicture(1, 1);
        var mirroring = Material.Copy();
        mirroring.Shader = mirrorShader;
        Graphics.Prepare(Renderer, mirroring);
    }

    protected override void OnDestroy() => picture.OrNone()?.Return();

    /// <summary>For the picture that a camera is about to make.</summary>
    public void DrawMirror(Camera camera)
    {
        float height = camera.Transform.Position.Y - Transform.Position.Y;
        bool isMirroring = Mode == 1 && height is > 0 and < MirrorHeight;
        float way = Vector3.Distance(camera.Transform.Position, takenFrom);
        // After a while without water in sight the picture is too old: the first glance sees the sky alone.
        bool isFirstGlance = Time.Frame >= nextMirror + MirrorFrames;
        Material.Shader = isMirroring && !isFirstGlance && !isTooFast && way < LongestWay ? mirrorShader : shader;
        if (Atmosphere.Sky.OrNone() is { } sky)
            Material.SetColor("_TopColor", sky.GetColor("_TopColor"));
        if (!isMirroring || Time.Frame < nextMirror || !Renderer.IsSeen)
            return;
        // What stands around may come to sight only with this glance: the next picture has it, and follows soon.
        nextMirror = Time.Frame + (isFirstGlance ? 2 : MirrorFrames);
        (takenFrom, isTooFast) = (camera.Transform.Position, !isFirstGlance && way >= (isTooFast ? ShortWay : LongestWay));
        if (isTooFast)
            return;
        int width = Math.Max(1, camera.PixelWidth / MirrorShare), tall = Math.Max(1, camera.PixelHeight / MirrorShare);
        if (picture == null || picture.Width != width || picture.Height != tall)
            ShowPicture(width, tall);
        (mirror.Target, mirror.MirrorHeight, mirror.Aspect) = (picture, Transform.Position.Y, camera.Aspect);
        (mirror.FieldOfView, mirror.Near, mirror.Far) = (camera.FieldOfView * WiderView, camera.Near, MirrorFar);
        mirror.CullingMask = camera.CullingMask & ~(1 << Object.Layer);
        mirror.Transform.SetPose(camera.Transform.Position, camera.Transform.Rotation);
        mirror.RenderNow();
        Material.SetMatrix("_MirrorMatrix", mirror.View * mirror.Projection);
    }

    void ShowPicture(int width, int height)
    {
        picture.OrNone()?.Return();
        picture = RenderTexture.Take(width, height);
        Material.SetTexture("_ReflectionTex", picture);
    }
}
