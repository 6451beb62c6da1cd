/*
 * Defines the avatars of play mode and build mode, the body that is put together from cube models,
 * and the role creator that contains such a body. The avatars are kept by the player and carry
 * runtime data, while the body and the role creator consist of named parts. BlueprintType.Body
 * joins these two: it identifies the body's entry and is the type of the part bodyId, so both
 * places must change together.
 */
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>The figures of the players, and the roles that a world offers them.</summary>
static class FigureKinds
{
    /// <summary>
    /// BuildingKinds has an entry for Blueprint without a second argument; the one here is only for
    /// bodies.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(PlayModeAvatar)
        {
            // The types of the values matter too: health is a float and maxHealth an int, and
            // reading a float with "as int?" gives null. The dictionaries are built once with the
            // kind, so writing into them, including the nested ones, would change the defaults
            // themselves. Limits are set for shield, 0 to 100, and size, 0.01 to 10.
            KeptBy = Keeper.Player, Interaction = None,
            RuntimeData =
            {
                ["health"] = 100f, ["maxHealth"] = 100, ["shield"] = 0f, ["isFiring"] = false, ["modifiers"] = new DataDictionary(),
                ["currentItem"] = new DataDictionary { ["type"] = (int)AvatarItemType.Hand }, ["lineOfFire"] = new DataDictionary(), ["invulnerable"] = false,
                ["seat"] = -1, ["spawnRoleModeType"] = (int)SpawnRoleModeType.Hidden, ["headRotationYaw"] = 0f, ["headRotationPitch"] = 0f,
                ["pointRotationYaw"] = 0f, ["pointRotationPitch"] = 0f, ["size"] = 1f, ["emote"] = 0,
                ["animation"] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
            },
            RuntimeLimits = { ["shield"] = (0, 100), ["size"] = (0.01f, 10) },
        },
        new(BuildModeAvatar)
        {
            KeptBy = Keeper.Player, Interaction = None,
            RuntimeData =
            {
                ["currentItem"] = new DataDictionary { ["type"] = (int)AvatarItemType.Hand }, ["headRotationYaw"] = 0f, ["headRotationPitch"] = 0f,
                ["pointRotationYaw"] = 0f, ["pointRotationPitch"] = 0f, ["emote"] = 0, ["animation"] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
            },
        },
        new(Blueprint, BlueprintType.Body)
        {
            Interaction = Grouped,
            Parts =
            [
                new("Head", CubeModel, new(new(-4, 7, -2), new(3, 14, 5), 20)),
                new("Torso", CubeModel, new(new(-4, 2, -2), new(3, 8, 5), 20)),
                new("RArm", CubeModel, new(new(-2, 1, -3), new(1, 7, -2), 3)),
                new("LArm", CubeModel, new(new(-2, 1, -3), new(1, 7, -2), 3)),
                new("RUpLeg", CubeModel, new(new(-1, 0, -1), new(3, 2, 2), 3)),
                new("RLowLeg", CubeModel, new(new(-1, 0, -1), new(2, 1, 2), 3)),
                new("LUpLeg", CubeModel, new(new(-1, 0, -1), new(3, 2, 2), 3)),
                new("LLowLeg", CubeModel, new(new(-1, 0, -2), new(2, 1, 1), 3)),
            ],
        },
        new(AvatarSpawnRoleCreator)
        {
            // Beside the body it holds a figure that shows the role.
            Height = 0, Team = QBTeam.None, Interaction = Grouped | HasSettings | CanEnterPlay, Documentation = Doc.AvatarClass,
            Settings = { { "team", (int)QBTeam.None, 0, (int)QBTeam.None }, { "RequiredRank", 0, 0, 3 } }, Parts = [new("bodyId", BlueprintType.Body)],
        },
    ];
}
