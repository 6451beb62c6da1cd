namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of a level that something takes.</summary>
public sealed class LevelRequirementPanel : Component
{
    readonly BadgeOfLevel badge;
    bool isThere;

    public LevelRequirementPanel() => badge = new(texture =>
    {
        LevelImage!.Sprite = texture;
        LevelImage.Enabled = isThere = true;
    });

    /// <summary>Hidden until the badge is there. The template names it.</summary>
    public Image? LevelImage { get; set; }

    public void SetLevel(int level) => badge.Set(level);

    /// <summary>Whoever was told the level out of sight may have the badge already.</summary>
    protected override void OnCreate() => LevelImage!.Enabled = isThere;

    protected override void OnDestroy() => badge.Dispose();
}
