namespace Pavuro.Client.Themes;

/// <summary>Shows a streamed picture in a theme's sky: that of its own object or the nearest above unless another is set.</summary>
public sealed class StreamedTextureToThemeSkybox : StreamingAssetT<Texture>
{
    /// <summary>Which of the sky's pictures it is.</summary>
    public string ShaderPropertyName { get; set; } = "_MainTex";

    public ThemeSkybox? Skybox { get; set; }

    protected override void OnAssetSet() =>
        (Skybox ?? Object.GetAbove<ThemeSkybox>()).OrNone()?.Material.SetTexture(ShaderPropertyName, Asset);
}
