using System.Collections;

namespace Pavuro.Cubes;

/// <summary>Provides the materials for rendering cube models. The atlas can be replaced while they are visible.</summary>
public sealed class MaterialLoader : Component
{
    /// <summary>The path of the large atlas among the streamed files.</summary>
    public const string HighResAtlasFileName = "AssetBundles/Atlas/atlas";

    /// <summary>
    /// The shader for cube models, and the one that replaces it while they fade. Transparency depends on the color's alpha.
    /// </summary>
    public static readonly Shader CubeShader = Shader.Register("CubeModel", ShaderText.Read(typeof(MaterialLoader), "CubeModel")),
        FadedCubeShader = Shader.Register("CubeModelFaded", CubeShader.Source!, ShaderState.Faded);

    /// <summary>For clothes made of cubes, in a single color.</summary>
    public static readonly Shader ClothesShader = Shader.Register("CubeClothes", Clothes),
        FadedClothesShader = Shader.Register("CubeClothesFaded", Clothes, ShaderState.Faded);

    [OutlivesSessions("The same file always results in the same texture.")]
    static (byte[] File, Texture Sheet)? largeAtlas;

    readonly Dictionary<Color, Material> clothes = [];

    static string Clothes => "#define CLOTHES\n" + CubeShader.Source;

    /// <summary>The instance of the running game.</summary>
    public static MaterialLoader? Current => SessionState.Find<MaterialLoader>();

    /// <summary>The atlas that is included with the game.</summary>
    public Texture? LowResMaterials { get; set; }

    /// <summary>Shared by all cube models.</summary>
    public Material CubeModelMaterial { get; private set; } = null!;

    /// <summary>The shader for items that can't be picked up at the moment.</summary>
    public Shader PickupItemShader { get; set; } = Shader.Find("Lit");

    protected override void OnCreate()
    {
        SessionState.Set(this);
        CubeModelMaterial = new(CubeShader) { Name = "CubeModel", Color = Color.White };
        if (LowResMaterials != null)
            SetMainTexture(LowResMaterials);
        // Prepared in advance, because every world needs it and should appear without delay.
        Graphics.Prepare(CellMeshes.Create("Cube", new Dictionary<IntVector, CubeCell> { [default] = new(0) }, 1), CubeModelMaterial);
    }

    /// <summary>
    /// Returns a material that renders cubes as clothes in one color, keeping their brightness. Shared by all players who wear that color.
    /// </summary>
    /// <param name="showsSkin">Whether possible skin keeps its original color.</param>
    public Material GetClothes(Color color, bool showsSkin)
    {
        color = color.WithAlpha(showsSkin ? 1 : 0);
        if (clothes.TryGetValue(color, out var material))
            return material;
        material = clothes[color] = CubeModelMaterial.Copy();
        material.Shader = ClothesShader;
        material.SetColor("_Clothes", color);
        return material;
    }

    /// <summary>Returns null for materials that aren't clothes. Also works while clothes fade.</summary>
    public static Color? ColorOf(Material clothes) =>
        clothes.Shader == ClothesShader || clothes.Shader == FadedClothesShader ? clothes.GetColor("_Clothes") : default(Color?);

    /// <summary>For clothes: whether possible skin keeps its original color.</summary>
    public static bool ShowsSkin(Material clothes) => clothes.GetColor("_Clothes").A > 0;

    /// <summary>Downloads the large atlas, as soon as the server has sent the URL.</summary>
    public void Initialize() => DownloadWhenPossible();

    protected override void OnDestroy()
    {
        Urls.onStreamingAssetsUrlAvailable -= DownloadWhenPossible;
        AsyncWWWManager.UnsubscribeWWWRequest(OnDownloadFinished);
        CubeModelMaterial.MainTexture.OrNull()?.Destroy();
        CubeModelMaterial.Destroy();
    }

    /// <summary>Replaces the atlas of all cubes.</summary>
    public void SetMainTexture(Texture atlas) => Show(MaterialSheet.Create(atlas));

    void DownloadWhenPossible()
    {
        Urls.onStreamingAssetsUrlAvailable -= DownloadWhenPossible;
        if (Urls.StreamingAssetUrlReady)
            AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(Urls.StreamingAssets + HighResAtlasFileName, OnDownloadFinished,
                WWWRequestPriority.WaitUntilSyncronizingIsDone));
        else
            Urls.onStreamingAssetsUrlAvailable += DownloadWhenPossible;
    }

    /// <summary>If it fails, the small atlas remains.</summary>
    void OnDownloadFinished(WebRequest request)
    {
        if (!IsDestroyed && request.Error.Length == 0 && request.Bundle is { } bundle)
            StartRoutine(TakeAtlas(bundle));
    }

    /// <summary>Decodes in the background, because the player is already playing.</summary>
    IEnumerator TakeAtlas(AssetBundle bundle)
    {
        var reading = Task.Run(() => ReadAtlas(bundle));
        while (!reading.IsCompleted)
            yield return null;
        if (reading.Result.OrNull() is { } sheet)
            Show(sheet);
        else
            Log.Error("Failed to load highres texture from bundle as multiple assets where included");
        bundle.Unload(withAssets: true);
    }

    /// <summary>Usually, the atlas is the same as in the previous game and already decoded.</summary>
    static Texture? ReadAtlas(AssetBundle bundle)
    {
        if (bundle.LoadAll<byte[]>() is not [var file])
            return null;
        if (largeAtlas is { } known && file.AsSpan().SequenceEqual(known.File))
            return known.Sheet;
        if (bundle.LoadAll<Texture>() is not [var atlas])
            return null;
        var sheet = MaterialSheet.Create(atlas);
        largeAtlas = (file, sheet);
        return sheet;
    }

    /// <summary>Copies of the material, for example while fading, share the texture, so its content is replaced.</summary>
    void Show(Texture sheet)
    {
        if (CubeModelMaterial.MainTexture.OrNull() is { } shown)
            shown.BecomeLike(sheet);
        else
            CubeModelMaterial.MainTexture = sheet;
    }
}
