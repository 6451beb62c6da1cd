using Pavuro.Client.Avatar;

namespace Pavuro.Client.UI;

/// <summary>Shows the player his health and his breath while either is less than whole.</summary>
public sealed class VitalSigns : Component
{
    // The scene names them.

    public SceneObject? Health { get; set; }

    public Image? HealthBar { get; set; }

    public SceneObject? Breath { get; set; }

    public Image? BreathBar { get; set; }

    protected override void Update()
    {
        if (WalkingAvatar.Current.OrNone() is not { } avatar || avatar.Motor == null)
            return;
        Show(Health, HealthBar, avatar.Interactable.Health / AvatarInteractable.MaxHealth);
        Show(Breath, BreathBar, avatar.Motor.Oxygen / avatar.Motor.MostOxygen);
    }

    static void Show(SceneObject? row, Image? bar, float share)
    {
        row.OrNone()?.SetActive(share < 1);
        bar.OrNone()?.FillAmount = share;
    }
}
