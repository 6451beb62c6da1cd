using System.Collections;
using System.Text;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The work that would be lost if an object were deleted: what players have built, configured or linked.</summary>
/// <param name="Objects">Number of objects; 1 for an object that isn't a group.</param>
/// <param name="Cubes">0 if no cubes are lost.</param>
readonly record struct DeletionLoss(int Objects, int Cubes)
{
    /// <summary>So few cubes can be rebuilt quickly.</summary>
    const int FewCubes = 10;

    /// <summary>These settings identify the item and are part of it.</summary>
    static readonly string[] ofItem = ["itemType", "variantId", "jetPackType", "beamType", "AngularDirection"];

    /// <summary>Null if nothing is lost, because the object is small, unmodified, only a preview, or has an identical copy.</summary>
    internal static DeletionLoss? LostWith(QBWorldObjectClient wo)
    {
        var whole = WholeOf(wo);
        var work = In(whole);
        if (work.Objects > 1 || work.Cubes > FewCubes && (IsShapedByHand(wo) || IsShapedByHand(whole)) && !HasCopy(whole))
            return work;
        return IsLinked(whole) || IsSetUp(whole) ? work with { Cubes = 0 } : null;
    }

    /// <summary>Deleting a part deletes the whole object that it belongs to. Only members of ordinary groups are independent.</summary>
    internal static QBWorldObjectClient WholeOf(QBWorldObjectClient wo) =>
        wo.Group is { WorldObjectType: not WorldObjectType.Group } whole ? WholeOf(whole) : wo;

    static DeletionLoss In(QBWorldObjectClient wo) => new(CountThings(wo), ModelsOf(wo).Sum(model => model.CubeCount));

    static List<RuntimePrototypeCubeModel> ModelsOf(QBWorldObjectClient wo)
    {
        var models = new List<RuntimePrototypeCubeModel>();
        wo.TraverseRecursiveTail(part =>
        {
            if (part is QBCubeModelBase model)
                models.Add(model.PrototypeCubeModel);
        });
        return models;
    }

    /// <summary>The cubes of vehicles and towers can't be edited, and previews don't belong to the player.</summary>
    static bool IsShapedByHand(QBWorldObjectClient wo) =>
        wo.HasInteractionFlag(InteractionFlags.CanEdit) && !wo.HasInteractionFlag(InteractionFlags.IsPreview);

    static int CountThings(QBWorldObjectClient wo) =>
        wo is QBGroup { WorldObjectType: WorldObjectType.Group } group ? group.Children.Sum(CountThings) : 1;

    /// <summary>Whether there is a copy in the world, or one in the inventory with the same cubes and colors.</summary>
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
            if (package.Root is not { } kept || kept.WorldObjectType != wo.WorldObjectType)
                return false;
            var keptModels = ModelsOf(kept);
            return ModelsOf(wo).TrueForAll(model => keptModels.Exists(model.CompareGeometry));
        }
        finally
        {
            package.Destroy();
        }
    }

    static bool IsLinked(QBWorldObjectClient wo)
    {
        int links = 0;
        wo.TraverseRecursiveTail(part => links += part.InputLinkRefs.Count + part.OutputLinkRefs.Count + part.ObjectLinkRefs.Count);
        return links > 0;
    }

    /// <summary>Whether its settings differ from the defaults, and from all other objects of its kind in the world.</summary>
    static bool IsSetUp(QBWorldObjectClient wo) => ChoicesOf(wo) is { Length: > 0 } choices
        && !QBGameControllerBase.WOCM.WorldObjects.Values.Any(
            other => other.WorldObjectType == wo.WorldObjectType && WholeOf(other) != wo && ChoicesOf(other) == choices);

    /// <summary>All settings that players have changed, including those of its parts.</summary>
    static string ChoicesOf(QBWorldObjectClient wo)
    {
        var choices = new StringBuilder();
        wo.TraverseRecursiveTail(part =>
        {
            // The body of a class may have been replaced.
            bool isExchanged = wo is QBBlueprintBase && part.ItemId != wo.ItemId;
            foreach (var (name, value) in (part.Data ?? []).Concat(Blueprints.Settings(part.Data) ?? []))
                if (name == QBPrototype.IdKey ? isExchanged : !AreAlike(name, value, FindUsual(part, name, value)))
                    choices.Append(Write(name, value));
        });
        return choices.ToString();
    }

    /// <summary>The default value.</summary>
    static object? FindUsual(QBWorldObjectClient part, string name, object? value) =>
        name == AvatarAttributeSettingType.AvatarSettings ? new DataDictionary()
        : ofItem.Contains(name) ? value
        : part.Kind.FindSetting(name)?.Value ?? value;

    /// <summary>
    /// The first comparison avoids creating texts. Large worlds have thousands of objects of the same kind, mostly with default settings.
    /// </summary>
    static bool AreAlike(string name, object? a, object? b) =>
        StructuralComparisons.StructuralEqualityComparer.Equals(a, b) || Write(name, a) == Write(name, b);

    static string Write(string name, object? value) => WorldListing.Of(new() { [name] = value });
}
