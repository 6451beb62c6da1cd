namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of a level that something takes.</summary>
public sealed class LevelRequirementPanel : Component
{
    readonly BadgeOfLevel badge;
    bool isThere;

    public LevelRequirementPanel() => badge = new(Show);

    /// <summary>Hidden until the badge is there.</summary>
    public required Image LevelImage { get; set; }

    public void SetLevel(int level) => badge.Set(level);

    /// <summary>Whoever was told the level out of sight may have the badge already.</summary>
    protected override void OnCreate() => LevelImage.Enabled = isThere;

    protected override void OnDestroy() => badge.Dispose();

    void Show(Texture texture)
    {
        LevelImage.Sprite = texture;
        LevelImage.Enabled = isThere = true;
    }
}
