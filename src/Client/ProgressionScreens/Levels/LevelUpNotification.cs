using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the badge of the level that the player has just reached.</summary>
public sealed class LevelUpNotification : Notification
{
    const int SparkCount = 40;

    public required Text Label { get; set; }

    public required LevelRequirementPanel Badge { get; set; }

    public required InterfaceParticles Sparks { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    public override float SecondsNeeded => 3;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Badge.SetLevel(data.Get<int>(NotificationKey.Amount));
        Label.Value = TM._("Level Up!");
        Sparks.Burst(SparkCount);
        Styles.PlayFanfare(SoundStyle.LevelReached);
    }

    // If a window hid it, it is outdated afterwards.
    protected override void OnDisable() => Close();

    /// <summary>Skips the notification if the player is already watching the reward for a level.</summary>
    internal static void Register() => NotificationController.On(NotificationType.LevelUp, static data =>
    {
        if (LevelRewardAnimation.Shown == null)
            NotificationController.Show(NotificationType.LevelUp, data);
    });
}
