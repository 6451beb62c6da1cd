namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of the level that an object requires.</summary>
public sealed class LevelDisplayCube : Component
{
    readonly BadgeOfLevel badge;

    public LevelDisplayCube() => badge = new(Show);

    /// <summary>Contains a <see cref="MeshRenderer"/> for each side. Hidden until the badge is loaded.</summary>
    public required SceneObject Cube { get; set; }

    /// <summary>Values below 1 have no badge, because all players meet the requirement.</summary>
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
        foreach (var side in Cube.GetAllBelow<MeshRenderer>(includeInactive: true))
        {
            side.Material.MainTexture = texture;
            Graphics.Prepare(side);
        }
        Cube.SetActive(true);
    }
}
