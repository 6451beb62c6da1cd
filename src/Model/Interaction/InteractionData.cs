using System.Buffers.Binary;
using System.Numerics;

namespace Pavuro.Model;

/// <summary>A hit by one world object on another. Values that all hits of a kind share are stored in a table and aren't sent.</summary>
public readonly struct InteractionData : IPacked<InteractionData>
{
    /// <summary>The maximum squared length at which an impulse counts as zero.</summary>
    const float NoImpulse = 0.00001f;

    /// <summary>By the kind of hit.</summary>
    static readonly InteractionData[] shared = [.. Enumerable.Range(0, byte.MaxValue + 1).Select(type =>
        Weapon.Of((InteractionPackageType)type) is { Damage: > 0, DamageVaries: false } weapon
            ? new InteractionData { InteractionType = weapon.Hit, Damage = weapon.Damage }
            : default)];

    /// <summary>The fields that the encoded hit contains.</summary>
    [Flags]
    public enum ByteFlags : byte
    {
        InteractionType = 1,
        Damage = 2,
        Impulse = 4,
        PlayerKilledByType = 8,
    }

    /// <summary>
    /// Creates a hit. Omitted values use those that its kind defines. Throws if a given value is already defined by the kind.
    /// </summary>
    public InteractionData(InteractionPackageType type, float damage = 0, Vector3 impulse = default,
        PlayerKilledByType playerKilledByType = PlayerKilledByType.None)
    {
        var shared = GetSharedData(type);
        Validate(shared, type, damage, impulse, playerKilledByType);
        InteractionType = type;
        Damage = damage == 0 ? shared.Damage : Finite(damage);
        Impulse = HasLength(impulse) ? Finite(impulse) : shared.Impulse;
        PlayerKilledByType = playerKilledByType == PlayerKilledByType.None ? shared.PlayerKilledByType : playerKilledByType;
    }

    /// <inheritdoc cref="InteractionData(InteractionPackageType, float, Vector3, PlayerKilledByType)"/>
    public InteractionData(InteractionPackageType type, Vector3 impulse, PlayerKilledByType playerKilledByType = PlayerKilledByType.None)
        : this(type, 0, impulse, playerKilledByType) { }

    /// <inheritdoc cref="InteractionData(InteractionPackageType, float, Vector3, PlayerKilledByType)"/>
    public InteractionData(InteractionPackageType type, float damage, PlayerKilledByType playerKilledByType)
        : this(type, damage, default, playerKilledByType) { }

    /// <inheritdoc cref="InteractionData(InteractionPackageType, float, Vector3, PlayerKilledByType)"/>
    public InteractionData(InteractionPackageType type, PlayerKilledByType playerKilledByType)
        : this(type, 0, default, playerKilledByType) { }

    /// <summary>Decodes a hit. Infinite numbers and NaN become 0, because they would permanently corrupt the target's health.</summary>
    public InteractionData(ReadOnlySpan<byte> bytes)
    {
        var flags = (ByteFlags)Take(ref bytes, 1)[0];
        InteractionType = flags.HasFlag(ByteFlags.InteractionType)
            ? (InteractionPackageType)Take(ref bytes, 1)[0]
            : InteractionPackageType.None;
        var shared = GetSharedData(InteractionType);
        Damage = flags.HasFlag(ByteFlags.Damage) ? Finite(ReadSingle(ref bytes)) : shared.Damage;
        Impulse = flags.HasFlag(ByteFlags.Impulse)
            ? Finite(new Vector3(ReadSingle(ref bytes), ReadSingle(ref bytes), ReadSingle(ref bytes)))
            : shared.Impulse;
        PlayerKilledByType = flags.HasFlag(ByteFlags.PlayerKilledByType)
            ? (PlayerKilledByType)Take(ref bytes, 1)[0]
            : shared.PlayerKilledByType;
    }

    public float Damage { get; private init; }

    public Vector3 Impulse { get; private init; }

    public InteractionPackageType InteractionType { get; private init; }

    /// <summary>The cause of death if the hit kills.</summary>
    public PlayerKilledByType PlayerKilledByType { get; private init; }

    /// <summary>The values that all hits of a kind share. All are 0 if the kind defines none.</summary>
    public static InteractionData GetSharedData(InteractionPackageType type) => shared[(byte)type];

    /// <summary>Throws if a value is already defined by the kind of hit.</summary>
    public static void Validate(InteractionData shared, InteractionPackageType type, float damage, Vector3 impulse,
        PlayerKilledByType playerKilledByType)
    {
        string? duplicate =
            damage != 0 && shared.Damage != 0 ? "damage" :
            HasLength(impulse) && HasLength(shared.Impulse) ? "impulse" :
            playerKilledByType != PlayerKilledByType.None && shared.PlayerKilledByType != PlayerKilledByType.None ? "playerKilledByType" :
            null;
        if (duplicate != null)
            throw new ArgumentException($"Both sharedValues.{duplicate} and construction argument {duplicate} defined for type: {type}");
    }

    /// <summary>Whether all three components are finite.</summary>
    public static bool ValidateVector3(Vector3 vector) =>
        QBMath.ValidateFloat(vector.X) && QBMath.ValidateFloat(vector.Y) && QBMath.ValidateFloat(vector.Z);

    public byte[] ToByteArray()
    {
        var shared = GetSharedData(InteractionType);
        var stream = new BytePacker();
        ByteFlags flags = 0;
        stream.Write((byte)flags);
        if (InteractionType != InteractionPackageType.None)
        {
            flags |= ByteFlags.InteractionType;
            stream.Write((byte)InteractionType);
        }
        if (Damage != 0 && shared.Damage == 0)
        {
            flags |= ByteFlags.Damage;
            stream.Write(Damage);
        }
        if (HasLength(Impulse) && !HasLength(shared.Impulse))
        {
            flags |= ByteFlags.Impulse;
            stream.Write(Impulse.X);
            stream.Write(Impulse.Y);
            stream.Write(Impulse.Z);
        }
        if (PlayerKilledByType != PlayerKilledByType.None && shared.PlayerKilledByType == PlayerKilledByType.None)
        {
            flags |= ByteFlags.PlayerKilledByType;
            stream.Write((byte)PlayerKilledByType);
        }
        stream.Position = 0;
        stream.Write((byte)flags);
        return stream.ToArray();
    }

    public override string ToString() =>
        $"damage: {Damage}, AvatarPackageType: {InteractionType}, impulse {Impulse}, playerKilledByType {PlayerKilledByType}";

    static InteractionData IPacked<InteractionData>.Read(ReadOnlySpan<byte> bytes) => new(bytes);

    int IPacked<InteractionData>.Write(Span<byte> bytes)
    {
        byte[] written = ToByteArray();
        written.CopyTo(bytes);
        return written.Length;
    }

    static float ReadSingle(ref ReadOnlySpan<byte> bytes) => BinaryPrimitives.ReadSingleBigEndian(Take(ref bytes, sizeof(float)));

    static ReadOnlySpan<byte> Take(ref ReadOnlySpan<byte> bytes, int count)
    {
        if (bytes.Length < count)
            throw new EndOfStreamException("Unexpected end of a hit");
        var taken = bytes[..count];
        bytes = bytes[count..];
        return taken;
    }

    static bool HasLength(Vector3 impulse) => impulse.LengthSquared() > NoImpulse;

    static float Finite(float value) => QBMath.ValidateFloat(value) ? value : 0;

    static Vector3 Finite(Vector3 value) => ValidateVector3(value) ? value : default;
}

public enum InteractionPackageType : byte
{
    None = 0,
    ProjectileStandard = 1,
    ImpulseGunHit = 2,
    RailGunHit = 4,
    SwordHit = 5,
    MutantHit = 6,
    ShotgunHit = 7,
    FlamethrowerHit = 8,
    CenterGun = 9,
    SentryTowerFire = 10,
    SentryTowerIce = 11,
    AdvancedGhostBodyRotateWeaponPackage = 12,
    ProximityDamageAndImpulse = 13,
    SixShooterHit = 14,
    ThrowingStarHit = 15,
    MouseGunHit = 16,
    GrowthGunHit = 17,
    IceGunHit = 18,
    MultiThrowingStarHit = 24,
    DoubleSixShooterHit = 25,
    SlapGunHit = 26,
    HealRayHit = 27,
}

/// <summary>The content of a message between two world objects.</summary>
public enum PackageType : byte
{
    /// <summary>The bytes of an <see cref="InteractionData"/>.</summary>
    Interaction = 0,
}
