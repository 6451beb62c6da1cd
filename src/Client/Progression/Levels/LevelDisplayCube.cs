namespace Pavuro.Client.Progression;

/// <summary>The badge of the level that a thing asks for.</summary>
public sealed class LevelDisplayCube : Component
{
    public SceneObject Cube { get; set; } = null!;

    /// <summary>The badge of a level.</summary>
    public Func<int, Texture> BadgeOf { get; set; } = null!;

    public void SetAmount(int level) => Cube.Get<MeshRenderer>()!.Material.MainTexture = BadgeOf(level);
}
