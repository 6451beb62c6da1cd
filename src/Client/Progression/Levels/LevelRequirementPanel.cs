namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of a required level.</summary>
public sealed class LevelRequirementPanel : Component
{
    readonly BadgeOfLevel badge;
    bool isThere;

    public LevelRequirementPanel() => badge = new(Show);

    /// <summary>Hidden until the badge is loaded.</summary>
    public required Image LevelImage { get; set; }

    public void SetLevel(int level) => badge.Set(level);

    /// <summary>The badge may already have been loaded while the object was inactive.</summary>
    protected override void OnCreate() => LevelImage.Enabled = isThere;

    protected override void OnDestroy() => badge.Dispose();

    void Show(Texture texture)
    {
        LevelImage.Sprite = texture;
        LevelImage.Enabled = isThere = true;
    }
}
