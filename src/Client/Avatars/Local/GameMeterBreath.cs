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

    /// <summary>Players can't drown in vehicles, except with a jetpack, which leaves their hands free.</summary>
    protected override bool IsWanted => Avatar is { HasFreeHands: true } && Share < 1;

    static QBAvatarLocal? Avatar => QBGameControllerBase.WOCMOrNull is null ? null : QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar;

    static AvatarMotor? Motor => Avatar?.RigidBody.OrNull();

    static float Share => Motor.OrNull()?.OxygenShare ?? 1;

    protected override void UpdateValue()
    {
        ProgressBar.Progress = Share;
        // Jetpacks don't work under water, and nobody can swim with one.
        WayUp.OrNull()?.SetActive(Motor!.WaterProximity > 0 && !Avatar!.IsSeated);
    }
}
