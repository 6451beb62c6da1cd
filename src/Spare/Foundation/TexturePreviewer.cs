namespace Pavuro.Spare;

/// <summary>Keeps a texture where a debugger finds it among the scene's objects.</summary>
public sealed class TexturePreviewer : Component
{
    public static TexturePreviewer Instance =>
        SessionState.Find<TexturePreviewer>().OrNone() ?? SceneObject.Create("TexturePreviewer").Add<TexturePreviewer>();

    public Texture? Tex { get; set; }

    protected override void OnCreate() => SessionState.Set(this);
}
