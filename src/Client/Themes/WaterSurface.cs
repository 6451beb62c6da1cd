namespace Pavuro.Client.Themes;

/// <summary>The surface of the sea up to the horizon. It reflects the sky, and in HD also the surroundings.</summary>
public sealed class WaterSurface : Component
{
    /// <summary>Reduces the resolution of the reflection, because waves blur it anyway.</summary>
    const int MirrorShare = 3;

    /// <summary>In meters. Objects farther away are too low above the horizon to be visible in the reflection.</summary>
    const float MirrorFar = 170;

    /// <summary>Smaller objects aren't visible between the waves.</summary>
    const float MirrorPixels = 7;

    /// <summary>The reflection isn't rendered every frame. In between, its image stays at the same position on the water.</summary>
    static int MirrorFrames => Graphics.IsSoftwareRenderer ? 8 : 4;

    /// <summary>
    /// In meters. If the camera moves farther between two images, the reflection no longer matches, and only the sky is reflected. Other
    /// reflections only return when the distance is short enough again, to avoid flickering.
    /// </summary>
    const float MaxDistance = 8, ResumeDistance = 6;

    /// <summary>The reflection has a wider field of view, because the player may turn before the next image.</summary>
    const float WiderView = 1.2f;

    /// <summary>In meters. Higher cameras only see the sky reflected.</summary>
    const float MirrorHeight = 40;

    /// <summary>Renders the water before other transparent objects, because splashes would be hidden otherwise.</summary>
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

    /// <summary>0 only reflects the sky, 1 everything.</summary>
    public int Mode { get; set; } = 1;

    public Material Material => Renderer.Material;

    public static Material CreateMaterial(Texture waves)
    {
        var material = new Material(shader) { Name = "Water", Queue = BeforeOthers };
        material.SetTexture("_BumpMap", waves);
        return material;
    }

    /// <summary>For the plane in front of an underwater camera.</summary>
    public static Material CreatePaneMaterial() => new(paneShader) { Name = "Underwater", Queue = 4000 };

    protected override void OnCreate()
    {
        mirror = SceneObject.Create("Mirror", Object).Add(new Camera { Enabled = false, Shadows = false, MinPixels = MirrorPixels });
        Renderer.UsesOcclusionQuery = true;
        // Each pixel samples the waves five times.
        if (Graphics.IsSoftwareRenderer)
            Material.GetTexture("_BumpMap")?.Filter = TextureFilter.Bilinear;
        ShowPicture(1, 1);
        var mirroring = Material.Copy();
        mirroring.Shader = mirrorShader;
        Graphics.Prepare(Renderer, mirroring);
    }

    protected override void OnDestroy() => picture.OrNull()?.Return();

    /// <summary>Called before a camera renders.</summary>
    public void DrawMirror(Camera camera)
    {
        float height = camera.Transform.Position.Y - Transform.Position.Y;
        bool isMirroring = Mode == 1 && height is > 0 and < MirrorHeight;
        float way = Vector3.Distance(camera.Transform.Position, takenFrom);
        // If the water wasn't visible for a while, the image is outdated: the first frame only reflects the sky.
        bool isFirstGlance = Time.Frame >= nextMirror + MirrorFrames;
        Material.Shader = isMirroring && !isFirstGlance && !isTooFast && way < MaxDistance ? mirrorShader : shader;
        if (Atmosphere.Sky.OrNull() is { } sky)
            Material.SetColor("_TopColor", sky.GetColor("_TopColor"));
        if (!isMirroring || Time.Frame < nextMirror || !Renderer.IsSeen)
            return;
        // Some of the surroundings may only become visible in this frame, so another image follows soon.
        nextMirror = Time.Frame + (isFirstGlance ? 2 : MirrorFrames);
        (takenFrom, isTooFast) = (camera.Transform.Position, !isFirstGlance && way >= (isTooFast ? ResumeDistance : MaxDistance));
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
        picture.OrNull()?.Return();
        picture = RenderTexture.Take(width, height);
        Material.SetTexture("_ReflectionTex", picture);
    }
}
