using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Shows the remaining oxygen while the player can't breathe freely.</summary>
public sealed class GameMeterBreath : GameMeterBase
{
    public required ProgressBar ProgressBar { get; set; }

    /// <summary>Explains how to get back to the surface. Not shown to avatars with gills.</summary>
    public SceneObject? WayUp { get; set; }

    protected override bool IsWanted => Share < 1;

    static AvatarMotor? Motor =>
        QBGameControllerBase.WOCMOrNone is null ? null : QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar?.RigidBody.OrNone();

    static float Share => Motor.OrNone() is { } motor ? motor.Oxygen / motor.MostOxygen : 1;

    protected override void UpdateValue()
    {
        ProgressBar.Progress = Share;
        WayUp.OrNone()?.SetActive(Motor!.WaterProximity > 0);
    }
}
