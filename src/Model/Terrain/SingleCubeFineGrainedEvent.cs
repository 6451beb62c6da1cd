namespace Pavuro.Model;

/// <summary>One cube of the fine-grained terrain comes or goes.</summary>
public sealed class SingleCubeFineGrainedEvent : RuntimeEvent
{
    /// <summary>A cube is added.</summary>
    public SingleCubeFineGrainedEvent(IntVector position, byte material)
    {
        RuntimeEventType = RuntimeEventType.FineGrainedSingleCubeAdd;
        Position = position;
        Material = material;
    }

    /// <summary>A cube is removed.</summary>
    public SingleCubeFineGrainedEvent(IntVector position)
    {
        RuntimeEventType = RuntimeEventType.FineGrainedSingleCubeRemove;
        Position = position;
    }

    /// <summary>Reads what follows the type.</summary>
    public SingleCubeFineGrainedEvent(RuntimeEventType type, BytePacker stream)
    {
        RuntimeEventType = type;
        if (type == RuntimeEventType.FineGrainedSingleCubeAdd)
            Material = stream.ReadByte();
        Position = ReadPosition(stream);
    }

    /// <inheritdoc cref="SingleCubeFineGrainedEvent(RuntimeEventType, BytePacker)"/>
    public SingleCubeFineGrainedEvent(RuntimeEventType type, byte[] bytes) : this(type, new BytePacker(bytes)) { }

    /// <summary>The material of an added cube, else 0.</summary>
    public byte Material { get; }

    public override byte[] Data
    {
        get
        {
            var stream = new BytePacker();
            stream.Write((byte)RuntimeEventType);
            if (RuntimeEventType == RuntimeEventType.FineGrainedSingleCubeAdd)
                stream.Write(Material);
            WritePosition(stream);
            return stream.ToArray();
        }
    }

    /// <summary>Makes another event of it, such as the removal of a cube that an event had added.</summary>
    public void OverrideRuntimeType(RuntimeEventType type) => RuntimeEventType = type;

    public override string ToString() => $"RuntimeEventType: {RuntimeEventType}, Position: {Position}, Material {Material}";
}
