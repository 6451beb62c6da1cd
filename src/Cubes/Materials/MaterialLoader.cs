using System.Collections;

namespace Pavuro.Cubes;

/// <summary>Holds what cube models are drawn with. The atlas can be exchanged while they are in view.</summary>
public sealed class MaterialLoader : Component
{
    /// <summary>Where the large atlas lies among the streamed files.</summary>
    public const string HighResAtlasFileName = "AssetBundles/Atlas/atlas";

    /// <summary>
    /// What cube models are drawn with, and what takes its place while they fade: it lets through what is behind as the colour's alpha
    /// falls.
    /// </summary>
    public static readonly Shader CubeShader = Shader.Register("CubeModel", ShaderText.Read(typeof(MaterialLoader), "CubeModel")),
        FadedCubeShader = Shader.Register("CubeModelFaded", CubeShader.Source!, ShaderState.Faded);

    /// <summary>For cubes that are clothes in one colour.</summary>
    public static readonly Shader ClothesShader = Shader.Register("CubeClothes", Clothes),
        FadedClothesShader = Shader.Register("CubeClothesFaded", Clothes, ShaderState.Faded);

    [OutlivesSessions("The same file makes the same picture.")]
    static (byte[] File, Texture Sheet)? largeAtlas;

    readonly Dictionary<Color, Material> clothes = [];

    static string Clothes => "#define CLOTHES\n" + CubeShader.Source;

    /// <summary>Of the running game.</summary>
    public static MaterialLoader? Current => SessionState.Find<MaterialLoader>();

    /// <summary>The atlas that comes with the game.</summary>
    public Texture? LowResMaterials { get; set; }

    /// <summary>One for all cube models.</summary>
    public Material CubeModelMaterial { get; private set; } = null!;

    /// <summary>What an item is drawn with while it can't be picked up.</summary>
    public Shader PickupItemShader { get; set; } = Shader.Find("Lit");

    protected override void OnCreate()
    {
        SessionState.Set(this);
        CubeModelMaterial = new(CubeShader) { Name = "CubeModel", Color = Color.White };
        if (LowResMaterials != null)
            SetMainTexture(LowResMaterials);
        // All worlds are made of it, and the first picture of one shall come at once.
        Graphics.Prepare(CellMeshes.Create("Cube", new Dictionary<IntVector, CubeCell> { [default] = new(0) }, 1), CubeModelMaterial);
    }

    /// <summary>Draws cubes as cloth of a colour, light and dark as they are. One for all who wear it.</summary>
    /// <param name="showsSkin">What could be skin stays as it is.</param>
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

    /// <summary>None for what isn't clothes. These may fade at present.</summary>
    public static Color? ColorOf(Material clothes) =>
        clothes.Shader == ClothesShader || clothes.Shader == FadedClothesShader ? clothes.GetColor("_Clothes") : default(Color?);

    /// <summary>Of clothes.</summary>
    public static bool ShowsSkin(Material clothes) => clothes.GetColor("_Clothes").A > 0;

    /// <summary>Fetches the large atlas, at once or as soon as the server has told where its files are.</summary>
    public void Initialize() => DownloadWhenPossible();

    protected override void OnDestroy()
    {
        Urls.onStreamingAssetsUrlAvailable -= DownloadWhenPossible;
        AsyncWWWManager.UnsubscribeWWWRequest(OnDownloadFinished);
        CubeModelMaterial.MainTexture.OrNone()?.Destroy();
        CubeModelMaterial.Destroy();
    }

    /// <summary>Shows another atlas on all cubes.</summary>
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

    /// <summary>Without it the small atlas stays.</summary>
    void OnDownloadFinished(WebRequest request)
    {
        if (!IsGone && request.Error.Length == 0 && request.Bundle is { } bundle)
            StartRoutine(TakeAtlas(bundle));
    }

    /// <summary>The player walks about already: what takes long happens aside.</summary>
    IEnumerator TakeAtlas(AssetBundle bundle)
    {
        var reading = Task.Run(() => ReadAtlas(bundle));
        while (!reading.IsCompleted)
            yield return null;
        if (reading.Result.OrNone() is { } sheet)
            Show(sheet);
        else
            Log.Error("Failed to load highres texture from bundle as multiple assets where included");
        bundle.Unload(withAssets: true);
    }

    /// <summary>Nearly always it is the same as in the game before, and that one is ready.</summary>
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

    /// <summary>Copies of the material, such as faders make, show the same picture and so the new one too.</summary>
    void Show(Texture sheet)
    {
        if (CubeModelMaterial.MainTexture.OrNone() is { } shown)
            shown.BecomeLike(sheet);
        else
            CubeModelMaterial.MainTexture = sheet;
    }
}
