namespace Pavuro.Model;

/// <summary>Adds or removes one cube of the fine-grained terrain.</summary>
public sealed class SingleCubeFineGrainedEvent : RuntimeEvent
{
    /// <summary>Adds a cube.</summary>
    public SingleCubeFineGrainedEvent(IntVector position, byte material)
    {
        RuntimeEventType = RuntimeEventType.FineGrainedSingleCubeAdd;
        Position = position;
        Material = material;
    }

    /// <summary>Removes a cube.</summary>
    public SingleCubeFineGrainedEvent(IntVector position)
    {
        RuntimeEventType = RuntimeEventType.FineGrainedSingleCubeRemove;
        Position = position;
    }

    /// <summary>Reads the event after its type.</summary>
    public SingleCubeFineGrainedEvent(RuntimeEventType type, BytePacker stream)
    {
        RuntimeEventType = type;
        if (type == RuntimeEventType.FineGrainedSingleCubeAdd)
            Material = stream.ReadByte();
        Position = ReadPosition(stream);
    }

    /// <inheritdoc cref="SingleCubeFineGrainedEvent(RuntimeEventType, BytePacker)"/>
    public SingleCubeFineGrainedEvent(RuntimeEventType type, byte[] bytes) : this(type, new BytePacker(bytes)) { }

    /// <summary>The material of an added cube; otherwise 0.</summary>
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

    /// <summary>Changes the type, for example to the removal of an added cube.</summary>
    public void OverrideRuntimeType(RuntimeEventType type) => RuntimeEventType = type;

    public override string ToString() => $"RuntimeEventType: {RuntimeEventType}, Position: {Position}, Material {Material}";
}
