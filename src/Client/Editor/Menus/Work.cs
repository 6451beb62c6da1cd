using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>What somebody has built and nobody could bring back.</summary>
/// <param name="Things">One for a thing that is no group.</param>
readonly record struct Work(int Things, int Cubes)
{
    /// <summary>So many cubes are soon put together again.</summary>
    const int FewCubes = 10;

    /// <summary>Null where nothing is lost with a thing: it is small, was never his, or there is another one like it.</summary>
    internal static Work? LostWith(QBWorldObjectClient wo)
    {
        var work = In(wo);
        bool isGroup = wo.WorldObjectType == WorldObjectType.Group;
        return (isGroup ? work.Things > 1 : work.Cubes > FewCubes && IsShapedByHand(wo) && !HasCopy(wo)) ? work : null;
    }

    static Work In(QBWorldObjectClient wo)
    {
        int cubes = 0;
        wo.TraverseRecursiveTail(part => cubes += part is QBCubeModelBase model ? model.CubeCount : 0);
        return new(CountThings(wo), cubes);
    }

    /// <summary>The cubes of vehicles and towers are as they came, and so is what is only tried out.</summary>
    static bool IsShapedByHand(QBWorldObjectClient wo) =>
        wo.HasInteractionFlag(InteractionFlags.CanEdit) && !wo.HasInteractionFlag(InteractionFlags.IsPreview);

    static int CountThings(QBWorldObjectClient wo) =>
        wo is QBGroup { WorldObjectType: WorldObjectType.Group } group ? group.Children.Sum(CountThings) : 1;

    /// <summary>In the world, or unchanged in the inventory.</summary>
    static bool HasCopy(QBWorldObjectClient wo)
    {
        if (wo is QBCubeModelBase { PrototypeCubeModel.IsShared: true })
            return true;
        if (QBGameControllerBase.EditModeUI?.PlayerInventoryRepository?.FindItem(wo.ItemId) is not { Data: { } data })
            return false;
        var package = new PavuroPackageClient(new BytePacker(data), readRuntimeValues: false);
        try
        {
            package.InventoryInitialize();
            int same = 0, all = 0;
            if (package.Root is { } kept && kept.WorldObjectType == wo.WorldObjectType)
                wo.Compare(kept, visibleCubesOnly: false, ref same, ref all);
            return all > 0 && same == all;
        }
        finally
        {
            package.Destroy();
        }
    }
}
