using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>How long the player can stay below water, while he can't breathe freely.</summary>
public sealed class GameMeterBreath : GameMeterBase
{
    public required ProgressBar ProgressBar { get; set; }

    protected override bool IsWanted => Share < 1;

    static float Share => QBGameControllerBase.WOCM is not null && QBGameControllerBase.LocalPlayer?.PlayAvatar is { } avatar
        ? avatar.RigidBody.Oxygen / avatar.RigidBody.MostOxygen
        : 1;

    protected override void UpdateValue() => ProgressBar.Progress = Share;
}
