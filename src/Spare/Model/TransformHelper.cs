/*
 * Converts positions, rotations and scales between vector types and two kinds of store: tables
 * with byte keys, and objects that implement IPosition, IRotation or IScale. Each component passes
 * through QBMath.TryValidateFloat on reading as well as on writing. Table access ends in Get and
 * Add, which hold the cast and the key arithmetic.
 */
using System.Numerics;

namespace Pavuro.Spare;

/// <summary>
/// Positions in parameter tables, with a key for each component, and in records, with a property for each component. Only accepts finite
/// numbers.
/// </summary>
public static class TransformHelper
{
    /// <summary>
    /// First key of each range; the other components follow in the order X, Y, Z, W. Position thus
    /// takes 24 to 26, rotation 27 to 30 and scale 31 to 33, with no gap to widen a range into.
    /// </summary>
    const byte PositionKey = 24, RotationKey = 27, ScaleKey = 31;

    public static Vector3 GetPosition(IDictionary<byte, object?> table) => GetVector(table, PositionKey);

    /// <summary>
    /// W is at key 30, right after the three that GetVector reads from 27 on.
    /// </summary>
    public static Quaternion GetRotation(IDictionary<byte, object?> table) =>
        new(GetVector(table, RotationKey), Get(table, RotationKey + 3));

    public static Vector3 GetScale(IDictionary<byte, object?> table) => GetVector(table, ScaleKey);

    public static Vector3 GetPosition(IPosition of) =>
        new(QBMath.TryValidateFloat(of.PosX), QBMath.TryValidateFloat(of.PosY), QBMath.TryValidateFloat(of.PosZ));

    public static Quaternion GetRotation(IRotation of) =>
        new(QBMath.TryValidateFloat(of.RotX), QBMath.TryValidateFloat(of.RotY), QBMath.TryValidateFloat(of.RotZ),
            QBMath.TryValidateFloat(of.RotW));

    public static Vector3 GetScale(IScale of) =>
        new(QBMath.TryValidateFloat(of.ScaleX), QBMath.TryValidateFloat(of.ScaleY), QBMath.TryValidateFloat(of.ScaleZ));

    /// <summary>The table must not contain a position yet.</summary>
    public static void SetPosition(IDictionary<byte, object?> table, Vector3 position) =>
        Add(table, PositionKey, position.X, position.Y, position.Z);

    /// <inheritdoc cref="SetPosition(IDictionary{byte, object?}, Vector3)"/>
    public static void SetRotation(IDictionary<byte, object?> table, Quaternion rotation) =>
        Add(table, RotationKey, rotation.X, rotation.Y, rotation.Z, rotation.W);

    /// <inheritdoc cref="SetPosition(IDictionary{byte, object?}, Vector3)"/>
    public static void SetScale(IDictionary<byte, object?> table, Vector3 scale) => Add(table, ScaleKey, scale.X, scale.Y, scale.Z);

    /// <summary>
    /// Unlike the table overload, this replaces earlier values, so it can be called repeatedly.
    /// </summary>
    public static void SetPosition(IPosition of, Vector3 position)
    {
        of.PosX = QBMath.TryValidateFloat(position.X);
        of.PosY = QBMath.TryValidateFloat(position.Y);
        of.PosZ = QBMath.TryValidateFloat(position.Z);
    }

    public static void SetRotation(IRotation of, Quaternion rotation)
    {
        of.RotX = QBMath.TryValidateFloat(rotation.X);
        of.RotY = QBMath.TryValidateFloat(rotation.Y);
        of.RotZ = QBMath.TryValidateFloat(rotation.Z);
        of.RotW = QBMath.TryValidateFloat(rotation.W);
    }

    public static void SetScale(IScale of, Vector3 scale)
    {
        of.ScaleX = QBMath.TryValidateFloat(scale.X);
        of.ScaleY = QBMath.TryValidateFloat(scale.Y);
        of.ScaleZ = QBMath.TryValidateFloat(scale.Z);
    }

    static Vector3 GetVector(IDictionary<byte, object?> table, byte key) => new(Get(table, key), Get(table, key + 1), Get(table, key + 2));

    /// <summary>
    /// Unboxing needs exactly a float: a boxed int or double throws, and so does null. The key is
    /// an int because adding to a byte gives one in C#.
    /// </summary>
    static float Get(IDictionary<byte, object?> table, int key) => QBMath.TryValidateFloat((float)table[(byte)key]!);

    static void Add(IDictionary<byte, object?> table, byte key, params ReadOnlySpan<float> components)
    {
        // Adding throws if the key is present. Components go in one by one, so those before a
        // failing one stay in the table.
        foreach (float component in components)
            table.Add(key++, QBMath.TryValidateFloat(component));
    }
}

public interface IPosition
{
    float PosX { get; set; }

    float PosY { get; set; }

    float PosZ { get; set; }
}

public interface IRotation
{
    float RotX { get; set; }

    float RotY { get; set; }

    float RotZ { get; set; }

    float RotW { get; set; }
}

public interface IScale
{
    float ScaleX { get; set; }

    float ScaleY { get; set; }

    float ScaleZ { get; set; }
}
