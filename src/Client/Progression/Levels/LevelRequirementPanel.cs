namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of a level that something takes.</summary>
public sealed class LevelRequirementPanel : Component
{
    readonly BadgeOfLevel badge;

    public LevelRequirementPanel() => badge = new(texture =>
    {
        LevelImage!.Sprite = texture;
        LevelImage.Enabled = true;
    });

    /// <summary>Hidden until the badge is there. The template names it.</summary>
    public Image? LevelImage { get; set; }

    public void SetLevel(int level) => badge.Set(level);

    protected override void OnCreate() => LevelImage!.Enabled = false;

    protected override void OnDestroy() => badge.Dispose();
}
