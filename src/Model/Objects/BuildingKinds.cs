using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;

namespace Pavuro.Model;

/// <summary>What builders build of: cubes, and groups to hold them together.</summary>
static class BuildingKinds
{
    public static readonly ObjectKind[] All =
    [
        new(CubeModel) { Interaction = Placed | HasCubeModel | CanEdit | TranslatbleXZ2D },
        new(CubeModelPrototypeTerrain) { KeptBy = Keeper.World, IsUnique = true, Interaction = IsTerrain },
        new(CubeModelTerrainFineGrained) { KeptBy = Keeper.World, IsUnique = true, Interaction = None },
        new(Group) { Interaction = Grouped },

        // With members that play named parts. What it is, its data says.
        new(Blueprint) { Interaction = Grouped },
    ];
}
