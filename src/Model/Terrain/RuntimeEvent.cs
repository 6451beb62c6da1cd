namespace Pavuro.Model;

/// <summary>
/// A change to the terrain during play, which all clients apply in the same way. The encoded form has no length, because it depends on the
/// type. Events follow each other in a stream.
/// </summary>
public abstract class RuntimeEvent
{
    /// <summary>The cell in the fine-grained terrain.</summary>
    public IntVector Position { get; protected init; }

    public RuntimeEventType RuntimeEventType { get; protected set; }

    /// <summary>The encoded event, starting with the type.</summary>
    public abstract byte[] Data { get; }

    /// <summary>Reads one event. Returns null for unknown types.</summary>
    public static RuntimeEvent? Create(byte[] bytes) => Create(new BytePacker(bytes));

    /// <inheritdoc cref="Create(byte[])"/>
    public static RuntimeEvent? Create(BytePacker stream) => Create((RuntimeEventType)stream.ReadByte(), stream);

    /// <summary>Reads an event after its type.</summary>
    public static RuntimeEvent? Create(RuntimeEventType type, BytePacker stream) => GetRuntimeEventObjectType(type) switch
    {
        RuntimeEventObjectType.SingleCube => new SingleCubeFineGrainedEvent(type, stream),
        RuntimeEventObjectType.Explosion => new ExplosionEvent(type, stream),
        _ => null,
    };

    public static RuntimeEventObjectType GetRuntimeEventObjectType(RuntimeEventType type) => type switch
    {
        RuntimeEventType.FineGrainedSingleCubeAdd
            or RuntimeEventType.FineGrainedSingleCubeRemove
            or RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube => RuntimeEventObjectType.SingleCube,
        _ => ExplosionEvent.IsExplosion(type) ? RuntimeEventObjectType.Explosion : RuntimeEventObjectType.Undefined,
    };

    protected static IntVector ReadPosition(BytePacker stream) => new(stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16());

    protected void WritePosition(BytePacker stream)
    {
        stream.Write(Position.X);
        stream.Write(Position.Y);
        stream.Write(Position.Z);
    }
}

/// <summary>The causes of terrain changes.</summary>
public enum RuntimeEventType : byte
{
    Undefined = 0,
    FineGrainedSingleCubeAdd = 1,
    FineGrainedSingleCubeRemove = 2,
    Bazooka = 3,
    AvatarImpact25 = 4,
    /// <summary>Removes a cube that a previous event has added.</summary>
    FineGrainedSingleCubeRemovedAddedFineGrainedCube = 5,
    VehicleImpact25 = 6,
    AvatarImpact50 = 7,
    AvatarImpact75 = 8,
    VehicleImpact50 = 9,
    VehicleImpact75 = 10,
    SwordTerrainDestroy = 15,
    ImpulseGunImpact = 16,
}

public enum RuntimeEventObjectType : byte
{
    Undefined = 0,
    SingleCube = 1,
    Explosion = 2,
}
