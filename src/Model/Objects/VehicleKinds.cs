/*
 * Builds the table of kinds for vehicles, their spawner, ghosts and sentry guns. Settings hold
 * defaults and limits, while RuntimeData holds starting state such as health. Parts refer to other
 * types, as the sentry gun's blueprint does to SentryGun. Haunt makes the plain ghost and its
 * blueprint from the same values. The type Blueprint occurs twice in the table, so only the
 * BlueprintType tells those two kinds apart.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>Vehicles, and creatures and guns that fight by themselves.</summary>
static class VehicleKinds
{
    /// <summary>
    /// Shared by the hovercraft, hamster wheel, plane and jet pack, so a change affects all four.
    /// The spawner lists its own flags: it has DirectlySelectable and lacks CanUseGameRank.
    /// </summary>
    const InteractionFlags Vehicle = Grouped | CanUseGameCoins | CanUseLevel | CanUseGameRank;

    /// <summary>
    /// The type of each default in Settings matters, because Allows demands exactly the same one:
    /// with (byte)0 as its default, jetPackType accepts the byte 1 but refuses the int 1.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(HoverCraft)
        {
            // In the runtime data, 150f makes health a float, which DataDictionarySerializer tags
            // as Single. A plain 150 would be tagged Int32 and come back as an int.
            Height = 1, Interaction = Vehicle, Documentation = Doc.Hovercraft, Parts = [new("HoverCraftHull", CubeModel, new(new(-16, -2, -5), new(2, 5, 6), 50))],
            RuntimeData =
            {
                ["health"] = 150f, ["shield"] = 0f, ["isFiring"] = false, ["modifiers"] = new DataDictionary(), ["currentItem"] = new DataDictionary(), ["isDead"] = false,
            },
        },
        new(HamsterWheel)
        {
            Height = 1, Interaction = Vehicle, Documentation = Doc.HamsterBall,
            RuntimeData =
            {
                ["health"] = 150f, ["shield"] = 0f, ["isFiring"] = false, ["modifiers"] = new DataDictionary(), ["currentItem"] = new DataDictionary(), ["isDead"] = false,
                ["isMovingForward"] = false, ["isMovingBackwards"] = false, ["isGrounded"] = false,
            },
        },
        new(MonoPlane)
        {
            Height = 1, Interaction = Vehicle,
            RuntimeData =
            {
                ["health"] = 80f, ["shield"] = 0f, ["isFiring"] = false, ["modifiers"] = new DataDictionary(), ["currentItem"] = new DataDictionary(), ["isDead"] = false,
            },
        },
        new(JetPack)
        {
            Height = 1, Interaction = Vehicle | CanEdit, Settings = { { "jetPackType", (byte)0 } }, Parts = [new("JetPackCubeModel", CubeModel)],
            RuntimeData = { ["health"] = 20f, ["shield"] = 0f, ["modifiers"] = new DataDictionary(), ["isDead"] = false, ["jetMode"] = (byte)0 },
        },
        new(WorldObjectSpawnerVehicle)
        {
            // Its part is any vehicle: players get copies of that. Times are ms, those during play of the server's clock.
            Height = 0, Interaction = Grouped | DirectlySelectable | CanUseGameCoins | CanUseLevel, Parts = [new("spawnWorldObjectID", HoverCraft)],
            Settings = { { "RespawnInterval", 10_000, 0, 600_000 } }, RuntimeData = { ["UseTime"] = 0 },
        },

        new(AdvancedGhost)
        {
            Height = 1, Interaction = Grouped | CanEdit | HasSettings | CanUseTeam, Documentation = Doc.Oculus, RespawnInterval = 15_000,
            Settings = { { "Speed", 20f, 10, 50 }, { "Radius", 10f, 5, 40 } }, Parts = [new("BodyCubeModel", CubeModel, new(new(-11, -4, -11), new(11, 4, 11), 180))],
            RuntimeData = { ["health"] = 80f, ["shield"] = 0f, ["modifiers"] = new DataDictionary(), ["deathTime"] = 0 },
        },
        Haunt(Ghost, BlueprintType.None),
        Haunt(Blueprint, BlueprintType.Ghost),
        new(SentryGun)
        {
            Height = 0, Connectors = Input, DefaultInput = true, Interaction = Placed | CanResetLogic, RespawnInterval = 15_000, Settings = { { "beamType", (byte)0 } },
            RuntimeData = { ["health"] = 300f, ["shield"] = 0f, ["deathTime"] = 0 },
        },
        new(Blueprint, BlueprintType.SentryGun)
        {
            Height = 0, Interaction = Grouped | CanEdit, Documentation = Doc.FireSentryTower,
            Parts = [new("sentryGun", SentryGun), new("editableCubeModel", CubeModel, new(new(-4, -2, -4), new(3, 8, 3), 50))],
        },
    ];

    /// <summary>
    /// Speed and Distance have no limits, so Allows accepts every float but NaN, whose comparisons
    /// fail. GameEffect is a whole number from 0 to 1, so only these two values pass.
    /// </summary>
    static ObjectKind Haunt(WorldObjectType type, BlueprintType blueprint) => new(type, blueprint)
    {
        Height = 0, Interaction = Selectable | CanClone, Documentation = Doc.Ghost, Settings = { { "Speed", 5f }, { "Distance", 10f }, { "GameEffect", 0, 0, 1 } },
    };
}
