namespace Pavuro.Model;

/// <summary>A cube model that many world objects can share.</summary>
public class QBPrototype
{
    /// <summary>The name of the value with the prototype's id in a world object's data.</summary>
    public const string IdKey = "protoTypeID";

    /// <summary>The key of the cube dictionary in <see cref="Data"/>.</summary>
    public const byte CubesKey = 50;

    int instanceCounter;

    /// <summary>Raised when the number of instances is set to 0 or less.</summary>
    public event EventHandler<LastInstanceRemovedEventArgs>? LastInstanceRemoved;

    public int ID { get; set; }

    public int ItemID { get; set; }

    public int TypeID { get; set; }

    public string Name { get; set; } = "";

    public Dictionary<byte, object?>? Data { get; set; }

    /// <summary>The scale of its cubes.</summary>
    public float Scale { get; set; }

    public int InsertedInWorldByProfileID { get; set; }

    /// <summary>The number of world objects that use it.</summary>
    public int InstanceCounter
    {
        get => instanceCounter;
        set
        {
            instanceCounter = value;
            if (value <= 0)
                LastInstanceRemoved?.Invoke(this, new(ID));
        }
    }

    /// <summary>The cubes in the row format of <see cref="CubeDataPacker"/>.</summary>
    public Dictionary<IntVector, byte[]> Cubes => (Dictionary<IntVector, byte[]>)Data![CubesKey]!;

    public bool IsEmpty => Cubes.Count == 0;

    /// <summary>Encodes a cube dictionary.</summary>
    public static byte[] GetPrototypeData(Dictionary<IntVector, byte[]> cubeDictionary) => CubeDataPacker.WriteRows(cubeDictionary);

    /// <summary>A copy that shares the data.</summary>
    public virtual QBPrototype ShallowCopy() => (QBPrototype)MemberwiseClone();

    /// <summary>A copy with separate cubes.</summary>
    public virtual QBPrototype DeepCopy()
    {
        var copy = ShallowCopy();
        copy.Data = new(Data!)
        {
            [CubesKey] = Cubes.ToDictionary(cube => cube.Key, cube => cube.Value.AsSpan().ToArray()),
        };
        return copy;
    }
}

public sealed class LastInstanceRemovedEventArgs(int prototypeID) : EventArgs
{
    public int PrototypeID { get; } = prototypeID;
}

/// <summary>The keys of a prototype in a parameter table.</summary>
public enum PrototypeDataParameters : byte
{
    Id = 0,
    Scale = 1,
    /// <summary>The encoded cube rows.</summary>
    Data = 2,
    AuthorProfileId = 3,
}
