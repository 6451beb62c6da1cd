using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Worlds;

/// <summary>The classes of the arena, the same for both teams. Each has a strength and a weakness.</summary>
static class Classes
{
    /// <summary>Body numbers and skills.</summary>
    static readonly (int Body, (string, object)[] Skills)[] all =
    [
        // Scout: crosses every wall before anybody can aim.
        (2, [(SuperSpeed, 150), (DoubleJump, true), (MaxHealth, 70)]),
        // Guard: holds the bridge.
        (3, [(MaxHealth, 160), (DamageReduction, 30), (SuperSpeed, 75), (JumpHeight, 80)]),
        // Gunner: never stops firing, but can't escape.
        (6, [(EndlessAmmo, true), (SuperSpeed, 80), (JumpHeight, 120)]),
        // Shadow: attacks from the roofs.
        (5, [(CanWallJumpAnySurface, true), (JumpHeight, 160), (SlowFall, 60), (SuperSpeed, 130)]),
    ];

    public static int Count => all.Length;

    public static void Place(Site site, QBTeam team, int number, Vector3 place, float degrees) =>
        RoleBodies.CreateRole(site.World, place, Site.Turned(degrees), team, all[number].Body, skills: all[number].Skills);
}
