namespace Pavuro.Cubes;

/// <summary>Renders the images on material buttons: a cube with its own camera and constant light.</summary>
public sealed class MaterialButtonTextureGenerator : Component
{
    /// <summary>Width and height in pixels.</summary>
    public int PreviewResolution { get; set; } = 128;

    public required MeshRenderer MeshRenderer { get; set; }

    public required MeshFilter MeshFilter { get; set; }

    /// <summary>Only renders the cube. Disabled except while rendering images.</summary>
    public required Camera PictureCamera { get; set; }

    protected override void OnCreate()
    {
        if (MaterialLoader.Current.OrNull() is not { } loader)
            return;
        var material = loader.CubeModelMaterial.Copy();
        material.SetFloat("_Studio", 1);
        MeshRenderer.SharedMaterial = material;
    }

    protected override void OnDestroy() => MeshRenderer.SharedMaterial.OrNull()?.Destroy();

    public Texture TakePicture(Mesh mesh)
    {
        MeshFilter.Mesh = mesh;
        var target = RenderTexture.Take(PreviewResolution, PreviewResolution, samples: 2);
        PictureCamera.Target = target;
        PictureCamera.Aspect = 1;
        PictureCamera.RenderNow();
        PictureCamera.Target = null;
        var picture = target.Read();
        target.Return();
        return picture;
    }
}
