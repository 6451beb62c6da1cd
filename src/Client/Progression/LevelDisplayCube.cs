namespace Pavuro.Client.Progression;

/// <summary>The badge of the level that a thing asks for.</summary>
public sealed class LevelDisplayCube : Component
{
    public SceneObject Cube { get; set; } = null!;
}
