using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Shown while only the sea is visible. Players who have pressed the respawn key know how to return.</summary>
public sealed class FirstTimeActivatableWayHome : FirstTimeActivatableMessage
{
    /// <summary>As a fraction of the visible distance. The world's bounds include the sea floor, and extend beyond the land.</summary>
    const float OutOfSight = 0.75f;

    /// <summary>Objects are invisible in fog if their distance exceeds this value divided by the fog's density.</summary>
    const float Thick = 1.8f;

    AvatarCommandsPlayModeManager commands = null!;

    /// <summary>In English.</summary>
    public string MessageText { get; set; } = "";

    public override bool CanShow => base.CanShow && IsLost;

    static bool IsLost
    {
        get
        {
            if (QBGameControllerBase.LocalPlayer.PlayAvatar is not { IsSpawnRoleActive: true } avatar
                || Camera.Main.OrNull() is not { } camera)
                return false;
            var (place, world) = (avatar.WorldPosition, QBGameControllerBase.WOCM.WorldBounds);
            float sight = Atmosphere.Fog ? MathF.Min(camera.Far, Thick / Atmosphere.FogDensity) : camera.Far;
            return Vector3.Distance(place, Vector3.Clamp(place, world.Min, world.Max)) > OutOfSight * sight;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        commands = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
        commands.OnKillSelf += Complete;
    }

    protected override void OnDestroy()
    {
        commands.OnKillSelf -= Complete;
        base.OnDestroy();
    }

    protected override void OnShow()
    {
        base.OnShow();
        Message!.SetText(TM._(MessageText));
    }
}
