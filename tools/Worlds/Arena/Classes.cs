using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Worlds;

/// <summary>What players can be in the arena, on both sides alike. Each is good at something, and pays for it.</summary>
static class Classes
{
    /// <summary>The bodies by their numbers, and the skills.</summary>
    static readonly (int Body, (string, object)[] Skills)[] all =
    [
        // Scout: over every wall and back before anybody has aimed.
        (2, [(SuperSpeed, 150), (DoubleJump, true), (MaxHealth, 70)]),
        // Guard: stands on the bridge and stays there.
        (3, [(MaxHealth, 160), (DamageReduction, 30), (SuperSpeed, 75), (JumpHeight, 80)]),
        // Gunner: never stops firing, and never gets away.
        (6, [(EndlessAmmo, true), (SuperSpeed, 80), (JumpHeight, 120)]),
        // Shadow: comes from the roofs.
        (5, [(CanWallJumpAnySurface, true), (JumpHeight, 160), (SlowFall, 60), (SuperSpeed, 130)]),
    ];

    public static int Count => all.Length;

    public static void Place(Site site, QBTeam team, int number, Vector3 place, float degrees) =>
        RoleBodies.CreateRole(site.World, place, Site.Turned(degrees), team, all[number].Body, skills: all[number].Skills);
}
