/*
 * Describes groups that move and objects that push or transport players. Groups share the type
 * Blueprint and are told apart by the second constructor argument, which NewData stores as
 * ClientSideType. NewData also nests BlueprintSettings in the BlueprintData of a new object,
 * beside an empty ChildrenMap that has to be filled with the ids of the parts.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>What moves by itself, and what moves players. Directions are written as text: "0 1 0".</summary>
static class MoverKinds
{
    /// <summary>
    /// In the platform group, the part names "1" and "2" are also the keys of NextNodeMap, so
    /// change them together. From StartNode 1 the map leads to 2 and from there back to 1.
    /// CubeSpace includes both corners: -15 to 15 gives the rotator 31 cells along each axis, and
    /// the platform has 11 by 5 by 11.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(Blueprint, BlueprintType.Movable)
        {
            // This part gets no CubeSpace, so its Cubes is null and the entry states no allowed
            // cells, unlike those of the rotator and the platform.
            Interaction = Grouped, Parts = [new("movable", CubeModel)],
            BlueprintSettings =
            {
                { "Velocity", "1 0 0" }, { "Distance", 5f }, { "AngularDirection", "0 1 0" }, { "AngularSpeed", 0f, 0, 5 }, { "ParentID", -1 },
            },
        },
        new(Blueprint, BlueprintType.Rotator)
        {
            Interaction = Grouped | CanEdit | HasSettings, Parts = [new("movable", CubeModel, new(new(-15, -15, -15), new(15, 15, 15), 1))],
            BlueprintSettings = { { "AngularDirection", "0 1 0" }, { "AngularSpeed", 1f, 0, 5 } },
        },
        new(Blueprint, BlueprintType.MovingPlatform)
        {
            // It goes from node to node: of the velocity only the speed counts.
            Interaction = Grouped, Parts = [new("movable", CubeModel, new(new(-5, -2, -5), new(5, 2, 5), 1))], BlueprintSettings = { { "Velocity", "0 1 0" } },
        },
        new(Blueprint, BlueprintType.MovingPlatformGroup)
        {
            Interaction = Grouped | CanEdit | HasSettings | DontPushGroupToSelectionStack, Documentation = Doc.MovingPlatform,
            Parts = [new("Platform", BlueprintType.MovingPlatform), new("1", MovingPlatformNode), new("2", MovingPlatformNode)],
            BlueprintSettings = { { "NextNodeMap", new DataDictionary { ["1"] = 2, ["2"] = 1 } }, { "StartNode", 1 } },
        },
        new(MovingPlatformNode) { Interaction = Selectable | DirectlySelectable },

        new(Blueprint, BlueprintType.Teleporter)
        {
            Interaction = Grouped | DontPushGroupToSelectionStack, Height = 0, Documentation = Doc.Teleporter,
            Parts = [new("teleporter1", Teleporter), new("teleporter2", Teleporter)],
        },
        new(Teleporter)
        {
            Interaction = Selectable | CanRotateY | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseTeam | CanUseGameRank, Height = 0,
        },
        new(WindTurbine)
        {
            Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | CanResetLogic, Height = 1, Documentation = Doc.WindTurbine,
            Settings = { { "windSize", 10f, 1, 20 }, { "windPitch", 0f, 0, 180 } },
        },
    ];
}
