/*
 * Moves positions, rotations and scales between vectors and two kinds of storage: tables keyed by
 * byte, and objects with one property per component. Table access goes through GetVector and
 * AddVector, which handle consecutive keys one component at a time; object access reads or sets
 * the properties directly. Both paths pass every component through Valid, so the check happens on
 * reading as well as on writing.
 */
using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// Positions, rotations and scales in the parameter tables of operations and events. A component that is no finite
/// number is refused with <see cref="InvalidFloatException"/>, whichever way it goes.
/// </summary>
public static class TransformHelper
{
    // Keys of the first component; the others follow it.
    const byte PositionKey = 24;
    /// <summary>
    /// Takes 27 to 30, with W at 30, so the scale starts at 31 and ends at 33.
    /// </summary>
    const byte RotationKey = 27;
    const byte ScaleKey = 31;

    public static Vector3 GetPosition(IDictionary<byte, object?> table) => GetVector(table, PositionKey);

    public static Quaternion GetRotation(IDictionary<byte, object?> table) =>
        new(GetVector(table, RotationKey), Get(table, RotationKey + 3));

    public static Vector3 GetScale(IDictionary<byte, object?> table) => GetVector(table, ScaleKey);

    public static void SetPosition(IDictionary<byte, object?> table, Vector3 position) => AddVector(table, PositionKey, position);

    public static void SetRotation(IDictionary<byte, object?> table, Quaternion rotation)
    {
        AddVector(table, RotationKey, new(rotation.X, rotation.Y, rotation.Z));
        Add(table, RotationKey + 3, rotation.W);
    }

    public static void SetScale(IDictionary<byte, object?> table, Vector3 scale) => AddVector(table, ScaleKey, scale);

    public static Vector3 GetPosition(IPosition source) => new(Valid(source.PosX), Valid(source.PosY), Valid(source.PosZ));

    public static Quaternion GetRotation(IRotation source) =>
        new(Valid(source.RotX), Valid(source.RotY), Valid(source.RotZ), Valid(source.RotW));

    public static Vector3 GetScale(IScale source) => new(Valid(source.ScaleX), Valid(source.ScaleY), Valid(source.ScaleZ));

    /// <summary>
    /// Each component is checked just before it is set, so if Z is refused, X and Y have already
    /// changed.
    /// </summary>
    public static void SetPosition(IPosition target, Vector3 position)
    {
        target.PosX = Valid(position.X);
        target.PosY = Valid(position.Y);
        target.PosZ = Valid(position.Z);
    }

    public static void SetRotation(IRotation target, Quaternion rotation)
    {
        target.RotX = Valid(rotation.X);
        target.RotY = Valid(rotation.Y);
        target.RotZ = Valid(rotation.Z);
        target.RotW = Valid(rotation.W);
    }

    public static void SetScale(IScale target, Vector3 scale)
    {
        target.ScaleX = Valid(scale.X);
        target.ScaleY = Valid(scale.Y);
        target.ScaleZ = Valid(scale.Z);
    }

    static float Valid(float value) => QBMath.TryValidateFloat(value);

    /// <summary>
    /// Unboxing needs a boxed float: an int or double in the table throws InvalidCastException, and
    /// null throws NullReferenceException.
    /// </summary>
    static float Get(IDictionary<byte, object?> table, int key) => Valid((float)table[(byte)key]!);

    static Vector3 GetVector(IDictionary<byte, object?> table, int key) =>
        new(Get(table, key), Get(table, key + 1), Get(table, key + 2));

    /// <summary>
    /// Doesn't overwrite: setting a position twice in the same table throws at key 24. Valid runs
    /// first, so a refused value leaves no entry.
    /// </summary>
    static void Add(IDictionary<byte, object?> table, int key, float value) => table.Add((byte)key, Valid(value));

    static void AddVector(IDictionary<byte, object?> table, int key, Vector3 value)
    {
        Add(table, key, value.X);
        Add(table, key + 1, value.Y);
        Add(table, key + 2, value.Z);
    }
}
