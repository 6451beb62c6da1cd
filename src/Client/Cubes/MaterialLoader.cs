namespace Pavuro.Client.Cubes;

/// <summary>Holds what cube models are drawn with. The atlas can be exchanged while they are in view.</summary>
public sealed class MaterialLoader : Component
{
    static readonly Shader cubeShader = Shader.Register("CubeModel", ReadShader("CubeModel"));

    /// <summary>The small atlas that comes with the game.</summary>
    public Texture? LowResMaterials { get; set; }

    /// <summary>One for all cube models.</summary>
    public Material CubeModelMaterial { get; private set; } = null!;

    protected override void OnCreate()
    {
        CubeModelMaterial = new(cubeShader) { Name = "CubeModel", Color = Color.White };
        if (LowResMaterials is not null)
            SetMainTexture(LowResMaterials);
    }

    protected override void OnDestroy()
    {
        CubeModelMaterial.MainTexture?.Destroy();
        CubeModelMaterial.Destroy();
    }

    /// <summary>Shows another atlas on all cubes.</summary>
    public void SetMainTexture(Texture atlas)
    {
        var before = CubeModelMaterial.MainTexture;
        var sheet = MaterialSheet.Create(atlas);
        CubeModelMaterial.MainTexture = sheet;
        CubeModelMaterial.SetVector("_MaterialSize", MaterialSheet.SizesOf(sheet));
        before?.Destroy();
    }

    static string ReadShader(string name)
    {
        using var reader = new StreamReader(typeof(MaterialLoader).Assembly.GetManifestResourceStream(name + ".glsl")!);
        return reader.ReadToEnd();
    }
}
