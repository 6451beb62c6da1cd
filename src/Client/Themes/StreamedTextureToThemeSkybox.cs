namespace Pavuro.Client.Themes;

/// <summary>Shows a streamed texture in a theme's sky. By default, the sky of its own object or of the nearest parent.</summary>
public sealed class StreamedTextureToThemeSkybox : StreamingAssetT<Texture>
{
    /// <summary>The texture's name in the sky's shader.</summary>
    public string ShaderPropertyName { get; set; } = "_MainTex";

    public ThemeSkybox? Skybox { get; set; }

    protected override void OnAssetSet() =>
        (Skybox ?? Object.GetAbove<ThemeSkybox>()).OrNull()?.Material.SetTexture(ShaderPropertyName, Asset);
}
