using System.Collections;
using System.Text;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>What somebody has built, set or linked, and nobody could bring back.</summary>
/// <param name="Things">One for a thing that is no group.</param>
/// <param name="Cubes">None where they aren't what is lost.</param>
readonly record struct Work(int Things, int Cubes)
{
    /// <summary>So many cubes are soon put together again.</summary>
    const int FewCubes = 10;

    /// <summary>These settings say which item a thing is, and come with it.</summary>
    static readonly string[] ofItem = ["itemType", "variantId", "jetPackType", "beamType", "AngularDirection"];

    /// <summary>Null where nothing is lost with a thing: it is small or as it came, was never his, or there is another one like it.</summary>
    internal static Work? LostWith(QBWorldObjectClient wo)
    {
        var whole = WholeOf(wo);
        var work = In(whole);
        if (work.Things > 1 || work.Cubes > FewCubes && (IsShapedByHand(wo) || IsShapedByHand(whole)) && !HasCopy(whole))
            return work;
        return IsLinked(whole) || IsSetUp(whole) ? work with { Cubes = 0 } : null;
    }

    /// <summary>With a part goes all that it belongs to.</summary>
    internal static QBWorldObjectClient WholeOf(QBWorldObjectClient wo) => wo.Group is QBBlueprintBase whole ? WholeOf(whole) : wo;

    static Work In(QBWorldObjectClient wo) => new(CountThings(wo), ModelsOf(wo).Sum(model => model.CubeCount));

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

    /// <summary>The cubes of vehicles and towers are as they came, and so is what is only tried out.</summary>
    static bool IsShapedByHand(QBWorldObjectClient wo) =>
        wo.HasInteractionFlag(InteractionFlags.CanEdit) && !wo.HasInteractionFlag(InteractionFlags.IsPreview);

    static int CountThings(QBWorldObjectClient wo) =>
        wo is QBGroup { WorldObjectType: WorldObjectType.Group } group ? group.Children.Sum(CountThings) : 1;

    /// <summary>In the world, or in the inventory with the same cubes in the same colours.</summary>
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

    /// <summary>Otherwise than a new one, and than all others in the world.</summary>
    static bool IsSetUp(QBWorldObjectClient wo) => ChoicesOf(wo) is { Length: > 0 } choices
        && !QBGameControllerBase.WOCM.WorldObjects.Values.Any(
            other => other.WorldObjectType == wo.WorldObjectType && WholeOf(other) != wo && ChoicesOf(other) == choices);

    /// <summary>All that somebody has chosen about it and its parts.</summary>
    static string ChoicesOf(QBWorldObjectClient wo)
    {
        var choices = new StringBuilder();
        wo.TraverseRecursiveTail(part =>
        {
            // A class can have been given another body than the one that came with it.
            bool isExchanged = wo is QBBlueprintBase && part.ItemId != wo.ItemId;
            foreach (var (name, value) in (part.Data ?? []).Concat(Blueprints.Settings(part.Data) ?? []))
                if (name == QBPrototype.IdKey ? isExchanged : !AreAlike(name, value, FindUsual(part, name, value)))
                    choices.Append(Write(name, value));
        });
        return choices.ToString();
    }

    /// <summary>What a new one has there.</summary>
    static object? FindUsual(QBWorldObjectClient part, string name, object? value) =>
        name == AvatarAttributeSettingType.AvatarSettings ? new DataDictionary()
        : ofItem.Contains(name) ? value
        : part.Kind.FindSetting(name)?.Value ?? value;

    /// <summary>Large worlds have thousands of one kind. Most are as they came, and needn't be written for that.</summary>
    static bool AreAlike(string name, object? a, object? b) =>
        StructuralComparisons.StructuralEqualityComparer.Equals(a, b) || Write(name, a) == Write(name, b);

    static string Write(string name, object? value) => WorldListing.Of(new() { [name] = value });
}
