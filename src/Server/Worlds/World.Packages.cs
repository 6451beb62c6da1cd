using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

public sealed partial class World
{
    /// <summary>Whether clients receive runtime values that are extensions of the standard protocol.</summary>
    internal bool UsesExtensions { get; set; } = true;

    /// <summary>Reads the bytes of <see cref="WritePart"/>, without the data of a running game.</summary>
    public static World Read(BytePacker stream)
    {
        var prototypes = new Dictionary<int, Prototype>();
        for (int left = BytePackerFunctionsVersion11.ReadRecordCount(stream, PavuroDataType.Prototypes); left > 0; left--)
        {
            var prototype = new Prototype(stream.ReadInt32(), stream.ReadSingle(), stream.ReadInt32(),
                stream.ReadBytes(stream.ReadCount(1)));
            prototypes.Add(prototype.Id, prototype);
        }
        var contents = new PavuroDataPackage();
        contents.ReadObjects(stream, readRuntimeData: false);
        return new(contents, prototypes);
    }

    /// <summary>The whole world for a joining client: the package, followed by the terrain events.</summary>
    public byte[] WriteSnapshot() => TakeSnapshot().ToArray();

    /// <summary>The same without another copy of the bytes, as a stream that starts at the beginning.</summary>
    public BytePacker TakeSnapshot()
    {
        var stream = Write(package, prototypes.Values, running: true);
        Terrain.WriteTo(stream);
        stream.Position = 0;
        return stream;
    }

    /// <summary>
    /// Writes an object with everything inside it as a package. With <paramref name="running"/>, it contains owners and runtime values. The
    /// models in <paramref name="knownPrototypes"/> are left out.
    /// </summary>
    public byte[] WritePart(WorldObjectNode root, bool running, ICollection<int>? knownPrototypes = null)
    {
        var part = new PavuroDataPackage { RootIdWo = root.Id };
        var shown = new HashSet<Prototype>();
        foreach (var worldObject in Tree(root))
        {
            part.WorldObjects.Add(worldObject.Id, worldObject);
            if (PrototypeOf(worldObject) is { } prototype && knownPrototypes?.Contains(prototype.Id) != true)
                shown.Add(prototype);
        }
        foreach (var worldObject in part.WorldObjects.Values)
        {
            foreach (var link in worldObject.OutputLinkRefs)
                if (part.WorldObjects.ContainsKey(link.InputWOID))
                    part.Links.TryAdd(link.Id, link);
            foreach (var link in worldObject.ObjectLinkRefs)
                if (part.WorldObjects.ContainsKey(link.ObjectConnectorWOID) && part.WorldObjects.ContainsKey(link.ObjectWOID))
                    part.ObjectLinks.TryAdd(link.Id, link);
        }
        return Write(part, shown, running).ToArray();
    }

    /// <summary>Writes an object with everything inside it as an independent item.</summary>
    public byte[] WriteItem(WorldObjectNode root, int item)
    {
        var alone = Read(new BytePacker(WritePart(root, running: false)));
        foreach (var part in alone.Objects)
            part.ItemId = item;
        (alone.Root.GroupId, alone.Root.Position, alone.Root.Rotation) = (-1, Vector3.Zero, Quaternion.Identity);
        return alone.WritePart(alone.Root, running: false);
    }

    BytePacker Write(PavuroDataPackage part, ICollection<Prototype> shown, bool running)
    {
        const int SizeOfObject = 250;
        var stream = new BytePacker(shown.Sum(prototype => prototype.Rows.Length) + part.WorldObjects.Count * SizeOfObject);
        stream.Write(shown.Count);
        foreach (var prototype in shown)
            BytePackerFunctionsVersion11.WritePrototype(stream, prototype.Id, prototype.Scale, prototype.Author, prototype.Rows);
        BytePackerFunctionsVersion11.WriteObjects(stream, part, running, UsesExtensions);
        return stream;
    }
}
