using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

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
        if (QBGameControllerBase.WOCM is null || QBGameControllerBase.LocalPlayer?.PlayAvatar is not { } avatar)
            return;
        Show(Health, HealthBar, avatar.Health.Value / avatar.MaxHealth.Value);
        Show(Breath, BreathBar, avatar.Motor.Oxygen / avatar.Motor.MostOxygen);
    }

    static void Show(SceneObject? row, Image? bar, float share)
    {
        row.OrNone()?.SetActive(share < 1);
        bar.OrNone()?.FillAmount = share;
    }
}
