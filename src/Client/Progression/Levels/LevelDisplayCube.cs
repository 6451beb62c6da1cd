namespace Pavuro.Client.Progression;

/// <summary>The badge of the level that a thing asks for.</summary>
public sealed class LevelDisplayCube : Component
{
    readonly BadgeOfLevel badge;

    public LevelDisplayCube() => badge = new(Show);

    /// <summary>Hidden until the badge is there.</summary>
    public required SceneObject Cube { get; set; }

    /// <summary>What lies below all levels has no badge: everybody has reached it.</summary>
    public void SetAmount(int level)
    {
        if (level > 0)
        {
            badge.Set(level);
            return;
        }
        badge.Dispose();
        Cube.SetActive(false);
    }

    protected override void OnDestroy() => badge.Dispose();

    void Show(Texture texture)
    {
        var renderer = Cube.Get<MeshRenderer>()!;
        renderer.Material.MainTexture = texture;
        Graphics.Prepare(renderer);
        Cube.SetActive(true);
    }
}
