using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// A world package with its own objects, for showing and inspecting items in shops, inventories and previews. They aren't part of the
/// world. The creator must call <see cref="InventoryInitialize"/>, and <see cref="Destroy"/> at the end.
/// </summary>
public sealed partial class PavuroPackageClient
{
    readonly Dictionary<int, RuntimePrototypeCubeModel> prototypes = [];
    readonly Dictionary<int, QBWorldObjectClient> worldObjects = [];
    readonly Dictionary<int, Link> links = [];
    readonly Dictionary<int, ObjectLink> objectLinks = [];

    /// <summary>Reads one package and stops right after it in the stream, where another may follow.</summary>
    /// <param name="readRuntimeValues">Whether the package contains owners and runtime data.</param>
    public PavuroPackageClient(BytePacker data, bool readRuntimeValues)
    {
        try
        {
            WorldObjectRoot = PavuroDataHandler.GetPavuroData(data, HandleDeserializedData, readRuntimeValues);
        }
        catch
        {
            // Otherwise the objects built so far would stay in the scene forever.
            Destroy();
            throw;
        }
    }

    public PrototypeMap Prototypes => prototypes;

    public WorldObjectMap WorldObjects => worldObjects;

    public IReadOnlyDictionary<int, Link> Links => links;

    public IReadOnlyDictionary<int, ObjectLink> ObjectLinks => objectLinks;

    /// <summary>The id of the object that contains all others; -1 for an empty package.</summary>
    public int WorldObjectRoot { get; } = -1;

    /// <summary>Null for an empty package.</summary>
    public QBWorldObjectClient? Root => worldObjects.GetValueOrDefault(WorldObjectRoot);

    public void InventoryInitialize() => Root?.InventoryInitialize();

    public void Destroy()
    {
        foreach (var wo in worldObjects.Values)
            if (!worldObjects.ContainsKey(wo.GroupId))
                QBWorldObjectClient.DestroyRecursive(wo);
        foreach (var prototype in prototypes.Values)
            prototype.Destroy();
    }

    /// <summary>The fraction of an item's cubes that another item has too, from 0 to 1.</summary>
    public static float Compare(PavuroPackageClient reference, PavuroPackageClient candidate)
    {
        if (reference.Root is not { } listed || candidate.Root is not { } offered)
            return 0;
        if (listed.WorldObjectType != offered.WorldObjectType)
        {
            Log.Error($"Comparing packages with different worldObject types {listed.WorldObjectType} and {offered.WorldObjectType}");
            return 0;
        }
        int matching = 0, investigated = 0;
        listed.Compare(offered, visibleCubesOnly: true, ref matching, ref investigated);
        if (investigated == 0)
            return 0;
        Log.Info($"InvestigatedCubeCount {investigated} MatchingCubeCount {matching} ");
        return (float)matching / investigated;
    }

    public override string ToString() => $"""
        protypes.Count {prototypes.Count}
         worldObjects.Count {worldObjects.Count}
         links.Count {links.Count}
         objectLinks.Count {objectLinks.Count}
        """;

    IEnumerable<object?>? HandleDeserializedData(Dictionary<byte, object?> record, PavuroDataType kind)
    {
        switch (kind)
        {
            case PavuroDataType.Prototypes:
                int id = (int)record[(byte)PrototypeDataParameters.Id]!;
                prototypes.Add(id,
                    new(QBGameControllerBase.Game.World.WorldInventory, id, (int)record[(byte)PrototypeDataParameters.AuthorProfileId]!,
                    (float)record[(byte)PrototypeDataParameters.Scale]!, (byte[])record[(byte)PrototypeDataParameters.Data]!));
                break;
            case PavuroDataType.WorldObjects:
                if (WorldObjectFactory(record, worldObjects, prototypes) is { } wo)
                    worldObjects.Add(wo.Id, wo);
                break;
            case PavuroDataType.Links:
                var link = PavuroDataHandler.ReadLink(record);
                links.Add(link.Id, link);
                break;
            case PavuroDataType.ObjectLinks:
                var objectLink = PavuroDataHandler.ReadObjectLink(record);
                objectLinks.Add(objectLink.Id, objectLink);
                break;
        }
        return null;
    }
}
