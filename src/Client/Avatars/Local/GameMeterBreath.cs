using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Shows the remaining oxygen while the player can't breathe freely.</summary>
public sealed class GameMeterBreath : GameMeterBase
{
    public required ProgressBar ProgressBar { get; set; }

    /// <summary>Explains how to get back to the surface. Not shown to avatars with gills.</summary>
    public SceneObject? WayUp { get; set; }

    /// <summary>The motor is disabled while a vehicle moves the player, who can't drown there.</summary>
    protected override bool IsWanted => Motor.OrNull() is { Enabled: true } && Share < 1;

    static AvatarMotor? Motor =>
        QBGameControllerBase.WOCMOrNull is null ? null : QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar?.RigidBody.OrNull();

    static float Share => Motor.OrNull() is { } motor ? motor.Oxygen / motor.MaxOxygen : 1;

    protected override void UpdateValue()
    {
        ProgressBar.Progress = Share;
        WayUp.OrNull()?.SetActive(Motor!.WaterProximity > 0);
    }
}
