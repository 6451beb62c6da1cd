namespace Pavuro.Model;

/// <summary>A set of prototypes, world objects and links that are sent or stored together.</summary>
public sealed class PavuroDataPackage
{
    /// <summary>The world object that contains all others; -1 if there is none.</summary>
    public int RootIdWo { get; set; } = -1;

    public Dictionary<int, QBPrototype> Prototypes { get; } = [];

    public Dictionary<int, QBWorldObject> WorldObjects { get; } = [];

    public Dictionary<int, Link> Links { get; } = [];

    public Dictionary<int, ObjectLink> ObjectLinks { get; } = [];

    /// <summary>
    /// Reads a whole package. The first world object is the root. All others must come after their group, so that untrusted data can't
    /// contain cycles.
    /// </summary>
    public static PavuroDataPackage Read(BytePacker stream, bool readRuntimeData)
    {
        var package = new PavuroDataPackage();
        for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, PavuroDataType.Prototypes); left > 0; left--)
        {
            var record = BytePackerFunctionsVersion11.GetPrototypeDataParameters(stream);
            int id = (int)record[(byte)PrototypeDataParameters.Id]!;
            package.Prototypes.Add(id, new QBPrototype
            {
                ID = id,
                Scale = (float)record[(byte)PrototypeDataParameters.Scale]!,
                InsertedInWorldByProfileID = (int)record[(byte)PrototypeDataParameters.AuthorProfileId]!,
                Data = new() { [QBPrototype.CubesKey] = CubeDataPacker.ReadRows((byte[])record[(byte)PrototypeDataParameters.Data]!) },
            });
        }
        package.ReadObjects(stream, readRuntimeData);
        return package;
    }

    /// <summary>Reads the part after the prototypes: the objects and the links between them.</summary>
    public void ReadObjects(BytePacker stream, bool readRuntimeData)
    {
        for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, PavuroDataType.WorldObjects); left > 0; left--)
            Add(new WorldObjectNode(BytePackerFunctionsVersion11.GetWorldObjectDataParameters(stream, readRuntimeData)));
        if (WorldObjects.TryGetValue(RootIdWo, out var root) && WorldObjects.ContainsKey(root.GroupId))
            throw new InvalidDataException($"The root {root.Id} is in group {root.GroupId}, which it contains.");
        for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, PavuroDataType.Links); left > 0; left--)
        {
            var link = new Link(stream.ReadInt32(), stream.ReadInt32(), stream.ReadInt32(), false);
            Links.Add(link.Id, link);
        }
        for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, PavuroDataType.ObjectLinks); left > 0; left--)
        {
            var link = new ObjectLink(stream.ReadInt32(), stream.ReadInt32(), stream.ReadInt32(), true);
            ObjectLinks.Add(link.Id, link);
        }
    }

    /// <summary>Sets the player who inserted the prototypes into the world.</summary>
    public void SetPavuroPackageToProfileID(int profileID)
    {
        foreach (var prototype in Prototypes.Values)
            prototype.InsertedInWorldByProfileID = profileID;
    }

    public override string ToString() =>
        $"Prototypes {Prototypes.Count} WorldObjects {WorldObjects.Count} Links {Links.Count} ObjectLinks {ObjectLinks.Count} rootIdWo {RootIdWo}";

    void Add(WorldObjectNode worldObject)
    {
        if (WorldObjects.Count == 0)
            RootIdWo = worldObject.Id;
        else if (WorldObjects.GetValueOrDefault(worldObject.GroupId) is WorldObjectNode group)
            group.Members.Add(worldObject);
        else
            throw new InvalidDataException($"World object {worldObject.Id} doesn't come after its group {worldObject.GroupId}.");
        WorldObjects.Add(worldObject.Id, worldObject);
    }
}

/// <summary>The kinds of records in a world package, in order.</summary>
public enum PavuroDataType : byte
{
    Prototypes = 0,
    WorldObjects = 1,
    Links = 2,
    ObjectLinks = 3,
}
