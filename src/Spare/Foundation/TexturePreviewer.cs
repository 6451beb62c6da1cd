namespace Pavuro.Spare;

/// <summary>Makes a texture visible in a debugger, among the objects of the scene.</summary>
public sealed class TexturePreviewer : Component
{
    public static TexturePreviewer Instance =>
        SessionState.Find<TexturePreviewer>().OrNull() ?? SceneObject.Create("TexturePreviewer").Add<TexturePreviewer>();

    public Texture? Tex { get; set; }

    protected override void OnCreate() => SessionState.Set(this);
}
