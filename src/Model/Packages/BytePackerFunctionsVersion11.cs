using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// Encodes world packages, version 11: the prototypes, world objects, logic links and object links, each section preceded by its count.
/// Only snapshots of running worlds contain runtime data and owners; packages of items don't.
/// </summary>
public static class BytePackerFunctionsVersion11
{
    const byte HasOwner = 1;
    const byte HasPreviewOwner = 2;

    /// <summary>Reads the number of records of a kind. Throws if they can't fit into the rest of the stream.</summary>
    public static int ReadRecordCount(BytePacker stream, PavuroDataType kind) => stream.ReadCount(kind switch
    {
        // The minimum size of a record in bytes.
        PavuroDataType.Prototypes => 16,
        PavuroDataType.WorldObjects => 60,
        _ => 12,
    });

    /// <summary>Reads the next record into a table with the keys of its kind. Returns null for unknown kinds.</summary>
    public static Dictionary<byte, object?>? GetDataParameters(BytePacker stream, PavuroDataType kind, bool readRuntimeData,
        Dictionary<byte, object?>? former = null) => kind switch
    {
        PavuroDataType.Prototypes => GetPrototypeDataParameters(stream),
        PavuroDataType.WorldObjects => GetWorldObjectDataParameters(stream, readRuntimeData, former),
        PavuroDataType.Links => GetLinkDataParameters(stream),
        PavuroDataType.ObjectLinks => GetObjectLinkDataParameters(stream),
        _ => null,
    };

    public static Dictionary<byte, object?> GetPrototypeDataParameters(BytePacker stream) => new()
    {
        [(byte)PrototypeDataParameters.Id] = stream.ReadInt32(),
        [(byte)PrototypeDataParameters.Scale] = stream.ReadSingle(),
        [(byte)PrototypeDataParameters.AuthorProfileId] = stream.ReadInt32(),
        [(byte)PrototypeDataParameters.Data] = stream.ReadBytes(stream.ReadCount(1)),
    };

    /// <param name="former">An old table that can be reused.</param>
    public static Dictionary<byte, object?> GetWorldObjectDataParameters(BytePacker stream, bool readRuntimeData,
        Dictionary<byte, object?>? former = null)
    {
        var record = former ?? new(11);
        record.Clear();
        record[(byte)WorldObjectDataParameters.Id] = stream.ReadInt32();
        record[(byte)WorldObjectDataParameters.GroudId] = Boxed.Value(stream.ReadInt32());
        record[(byte)WorldObjectDataParameters.ItemId] = Boxed.Value(stream.ReadInt32());
        record[(byte)WorldObjectDataParameters.WorldObjectType] = (WorldObjectType)stream.ReadInt32();
        record[(byte)WorldObjectDataParameters.Position] = ReadVector(stream);
        record[(byte)WorldObjectDataParameters.Rotation] = new Quaternion(ReadVector(stream), stream.ReadSingle());
        record[(byte)WorldObjectDataParameters.Scale] = ReadVector(stream);
        record[(byte)WorldObjectDataParameters.Data] = DataDictionarySerializer.Read(stream);
        if (readRuntimeData)
        {
            ReadWorldObjectOwnerState(stream, record);
            record[(byte)WorldObjectDataParameters.RuntimeData] = DataDictionarySerializer.Read(stream);
        }
        return record;
    }

    public static Dictionary<byte, object?> GetLinkDataParameters(BytePacker stream) => new()
    {
        [(byte)LinkDataParameter.Id] = stream.ReadInt32(),
        [(byte)LinkDataParameter.OutputWOID] = stream.ReadInt32(),
        [(byte)LinkDataParameter.InputWOID] = stream.ReadInt32(),
    };

    public static Dictionary<byte, object?> GetObjectLinkDataParameters(BytePacker stream) => new()
    {
        [(byte)ObjectLinkDataParameter.Id] = stream.ReadInt32(),
        [(byte)ObjectLinkDataParameter.ObjectLinkConnectorWOID] = stream.ReadInt32(),
        [(byte)ObjectLinkDataParameter.ObjectWOID] = stream.ReadInt32(),
    };

    /// <summary>Reads the owners of an object, if any.</summary>
    public static void ReadWorldObjectOwnerState(BytePacker stream, Dictionary<byte, object?> record)
    {
        byte flags = stream.ReadByte();
        if ((flags & HasOwner) != 0)
            record[(byte)WorldObjectDataParameters.OwnerActorNumber] = stream.ReadInt32();
        if ((flags & HasPreviewOwner) != 0)
            record[(byte)WorldObjectDataParameters.PreviewOwnerProfileId] = stream.ReadInt32();
    }

    /// <summary>Reads the given number of entries of a data dictionary.</summary>
    public static void GetHashTableFromBytePacker(BytePacker stream, DataDictionary target, int count) =>
        DataDictionarySerializer.ReadEntries(stream, target, count, 0);

    /// <summary>Reads the result of <see cref="WriteDataToBytePacker"/>.</summary>
    public static DataDictionary ReadData(BytePacker stream) => DataDictionarySerializer.Read(stream);

    public static void WriteDataToBytePacker(BytePacker stream, DataDictionary data) => DataDictionarySerializer.Write(stream, data, 0);

    /// <summary>Writes the whole package, with all world objects that can be reached from its root.</summary>
    public static BytePacker GetBytePackerFromPavuroDataPackage(PavuroDataPackage package, bool writeRuntimeData)
    {
        var stream = new BytePacker();
        stream.Write(package.Prototypes.Count);
        foreach (var prototype in package.Prototypes.Values)
            WritePrototype(stream, prototype);
        WriteObjects(stream, package, writeRuntimeData);
        return stream;
    }

    /// <summary>Writes the part after the prototypes: all world objects that can be reached from the root, and all links.</summary>
    public static void WriteObjects(BytePacker stream, PavuroDataPackage package, bool writeRuntimeData, bool writeExtensions = true)
    {
        var worldObjects = new List<QBWorldObject>();
        package.WorldObjects[package.RootIdWo].TraverseRecursiveTail(worldObject =>
        {
            if (writeRuntimeData || IsSerializable(worldObject.Id, package.WorldObjects))
                worldObjects.Add(worldObject);
        }, package.WorldObjects);
        stream.Write(worldObjects.Count);
        foreach (var worldObject in worldObjects)
            WriteWorldObject(stream, worldObject, writeRuntimeData, writeExtensions);

        stream.Write(package.Links.Count);
        foreach (var link in package.Links.Values)
            WriteIds(stream, link.Id, link.OutputWOID, link.InputWOID);
        stream.Write(package.ObjectLinks.Count);
        foreach (var link in package.ObjectLinks.Values)
            WriteIds(stream, link.Id, link.ObjectConnectorWOID, link.ObjectWOID);
    }

    public static void WritePrototype(BytePacker stream, QBPrototype prototype) => WritePrototype(stream, prototype.ID, prototype.Scale,
        prototype.InsertedInWorldByProfileID, QBPrototype.GetPrototypeData(prototype.Cubes));

    /// <param name="cubes">In the format of <see cref="CubeDataPacker.WriteRows"/>.</param>
    public static void WritePrototype(BytePacker stream, int id, float scale, int author, byte[] cubes)
    {
        stream.Write(id);
        stream.Write(scale);
        stream.Write(author);
        stream.Write(cubes.Length);
        stream.Write(cubes);
    }

    /// <param name="writeExtensions">Whether the runtime data includes extensions of the standard protocol.</param>
    public static void WriteWorldObject(BytePacker stream, QBWorldObject worldObject, bool writeRuntimeData, bool writeExtensions = true)
    {
        WriteIds(stream, worldObject.Id, worldObject.GroupId, worldObject.ItemId);
        stream.Write((int)worldObject.WorldObjectType);
        WriteVector(stream, worldObject.Position);
        var rotation = worldObject.Rotation;
        WriteVector(stream, new(rotation.X, rotation.Y, rotation.Z));
        stream.Write(rotation.W);
        WriteVector(stream, worldObject.Scale);
        DataDictionarySerializer.Write(stream, worldObject.Data, 0);
        if (writeRuntimeData)
        {
            WriteWorldObjectOwnerState(stream, worldObject);
            DataDictionarySerializer.Write(stream, writeExtensions ? worldObject.RunTimeData
                : LiveValue.WithoutExtensions(worldObject.RunTimeData), 0);
        }
    }

    /// <summary>Writes flags for the owners of an object, then their numbers.</summary>
    public static void WriteWorldObjectOwnerState(BytePacker stream, QBWorldObject worldObject)
    {
        int owner = worldObject.OwnerActorNr, previewOwner = worldObject.PreviewOwnerProfileId;
        stream.Write((byte)((owner != 0 ? HasOwner : 0) | (previewOwner != 0 ? HasPreviewOwner : 0)));
        if (owner != 0)
            stream.Write(owner);
        if (previewOwner != 0)
            stream.Write(previewOwner);
    }

    /// <summary>
    /// Whether an object can be stored: neither the object nor any of its parent groups belongs to a player of the session.
    /// </summary>
    public static bool IsSerializable(int id, IReadOnlyDictionary<int, QBWorldObject> worldObjects)
    {
        // The root of a package can be in a group that isn't part of the package.
        while (worldObjects.TryGetValue(id, out var worldObject))
        {
            if (worldObject.OwnerActorNr > 0 || worldObject.PreviewOwnerProfileId != 0)
                return false;
            id = worldObject.GroupId;
        }
        return true;
    }

    static Vector3 ReadVector(BytePacker stream) => new(stream.ReadSingle(), stream.ReadSingle(), stream.ReadSingle());

    static void WriteVector(BytePacker stream, Vector3 vector)
    {
        stream.Write(vector.X);
        stream.Write(vector.Y);
        stream.Write(vector.Z);
    }

    static void WriteIds(BytePacker stream, int first, int second, int third)
    {
        stream.Write(first);
        stream.Write(second);
        stream.Write(third);
    }
}
