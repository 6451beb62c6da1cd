using System.Numerics;

namespace Pavuro.Model;

/// <summary>An explosion or impact that destroys terrain cubes.</summary>
public sealed class ExplosionEvent : RuntimeEvent
{
    /// <summary>Steps per meter to which positions are rounded first. The grid of builders is coarser.</summary>
    const float Precision = 64;

    static readonly Dictionary<RuntimeEventType, ExplosionValues> explosionValues = new()
    {
        [RuntimeEventType.Bazooka] = new(3, 100, DamageFallOffType.Linear),
        [RuntimeEventType.AvatarImpact25] = new(0.5f, 25.1f, DamageFallOffType.Linear),
        [RuntimeEventType.AvatarImpact50] = new(0.6f, 50.1f, DamageFallOffType.Linear),
        [RuntimeEventType.AvatarImpact75] = new(0.7f, 75.1f, DamageFallOffType.Linear),
        [RuntimeEventType.VehicleImpact25] = new(1, 25.1f, DamageFallOffType.Linear),
        [RuntimeEventType.VehicleImpact50] = new(1.2f, 50.1f, DamageFallOffType.Linear),
        [RuntimeEventType.VehicleImpact75] = new(1.4f, 75.1f, DamageFallOffType.Linear),
        [RuntimeEventType.SwordTerrainDestroy] = new(0.3f, 100, DamageFallOffType.Linear),
        [RuntimeEventType.ImpulseGunImpact] = new(1.5f, 100, DamageFallOffType.NoFallOff),
    };

    /// <param name="Radius">In world units.</param>
    /// <param name="CenterDamage">Compared with the toughness of each cube's material.</param>
    public readonly record struct ExplosionValues(float Radius, float CenterDamage, DamageFallOffType DamageFallOffType);

    /// <summary>An explosion in the cell below the surface that was hit.</summary>
    public ExplosionEvent(RuntimeEventType type, Vector3 worldPosition, Vector3 normal)
    {
        RuntimeEventType = type;
        Position = CubeMathFunctions.WorldPosToFineGrainedLocalPos(worldPosition, normal);
    }

    /// <summary>
    /// An explosion that the server and all clients compute themselves. In rotated groups, their positions differ by rounding errors, but
    /// all of them must find the same cell.
    /// </summary>
    public ExplosionEvent(RuntimeEventType type, Vector3 worldPosition)
        : this(type, Vector3.Round(worldPosition * Precision) / Precision, Vector3.Zero) { }

    /// <summary>Reads the event after its type.</summary>
    public ExplosionEvent(RuntimeEventType type, BytePacker stream)
    {
        RuntimeEventType = type;
        Position = ReadPosition(stream);
    }

    /// <inheritdoc cref="ExplosionEvent(RuntimeEventType, BytePacker)"/>
    public ExplosionEvent(RuntimeEventType type, byte[] bytes) : this(type, new BytePacker(bytes)) { }

    public ExplosionValues ExplosionValuesStruct => GetExplosionValuesStruct(RuntimeEventType);

    public override byte[] Data
    {
        get
        {
            var stream = new BytePacker();
            stream.Write((byte)RuntimeEventType);
            WritePosition(stream);
            return stream.ToArray();
        }
    }

    public static ExplosionValues GetExplosionValuesStruct(RuntimeEventType type) => explosionValues[type];

    public override string ToString() => $"RuntimeEventType: {RuntimeEventType}, Position: {Position}";

    internal static bool IsExplosion(RuntimeEventType type) => explosionValues.ContainsKey(type);
}

/// <summary>How an explosion's damage decreases between its center and its radius.</summary>
public enum DamageFallOffType
{
    NoFallOff = 0,
    Linear = 1,
}
