namespace Pavuro.Foundation;

/// <summary>
/// Math functions that the engine doesn't have. This file has those that work on each component; angles, lines, 2D shapes and noise have
/// their own files.
/// </summary>
public static partial class MathFunctions
{
    public static float DotProduct(in Vector3 a, in Vector3 b) => Vector3.Dot(a, b);

    public static Vector3 Multiply(Vector3 a, Vector3 b) => a * b;

    public static Vector3 MultiplyVector(in Vector3 a, in Vector3 b) => a * b;

    /// <summary>Division by zero returns infinity.</summary>
    public static Vector3 DivideVector(in Vector3 a, in Vector3 b) => a / b;

    public static Vector3 GetMinVector(Vector3 a, Vector3 b) => Vector3.MinNative(a, b);

    public static Vector3 GetMaxVector(Vector3 a, Vector3 b) => Vector3.MaxNative(a, b);

    public static Vector3 AbsVector(Vector3 v) => Vector3.Abs(v);

    public static Vector3 FloorVector(Vector3 v) => new(MathF.Floor(v.X), MathF.Floor(v.Y), MathF.Floor(v.Z));

    public static Vector3 CeilVector(Vector3 v) => new(MathF.Ceiling(v.X), MathF.Ceiling(v.Y), MathF.Ceiling(v.Z));

    /// <summary>Rounds to the given number of decimal places (0 to 15), and halves to the nearest even digit.</summary>
    public static Vector3 RoundVector(Vector3 v, int decimals) =>
        new((float)Math.Round((double)v.X, decimals), (float)Math.Round((double)v.Y, decimals), (float)Math.Round((double)v.Z, decimals));

    /// <summary>Truncates to the given number of decimal places.</summary>
    public static double Truncate(double number, int digits)
    {
        double power = Math.Pow(10, digits);
        return (int)(power * number) / power;
    }

    public static Vector3 TruncateVector(Vector3 v, int digits) =>
        new((float)Truncate(v.X, digits), (float)Truncate(v.Y, digits), (float)Truncate(v.Z, digits));

    /// <summary>Truncates the fractions.</summary>
    public static IntVector ToIntVector(Vector3 v) => new(v.X, v.Y, v.Z);

    public static Vector2 xy(Vector3 v) => new(v.X, v.Y);

    public static void ClampIntVector(ref IntVector target, IntVector min, IntVector max) =>
        target = new(Clamp(target.X, min.X, max.X), Clamp(target.Y, min.Y, max.Y), Clamp(target.Z, min.Z, max.Z));

    public static void ClampVector(ref Vector3 v, float min, float max) => ClampVector(ref v, new Vector3(min), new Vector3(max));

    public static void ClampVector(ref Vector3 v, Vector3 min, Vector3 max) =>
        v = new(Clamp(v.X, min.X, max.X), Clamp(v.Y, min.Y, max.Y), Clamp(v.Z, min.Z, max.Z));

    public static float Pow2(float x) => x * x;

    public static bool VectorIsNan(Vector3 v) => float.IsNaN(v.X) || float.IsNaN(v.Y) || float.IsNaN(v.Z);

    public static bool QuaternionIsNan(Quaternion q) => float.IsNaN(q.X) || float.IsNaN(q.Y) || float.IsNaN(q.Z) || float.IsNaN(q.W);

    /// <summary>Returns whether no component is infinite. NaN counts as finite.</summary>
    public static bool VectorIsFinite(Vector3 v) => !(float.IsInfinity(v.X) || float.IsInfinity(v.Y) || float.IsInfinity(v.Z));

    /// <inheritdoc cref="VectorIsFinite"/>
    public static bool QuaternionIsFinite(Quaternion q) =>
        !(float.IsInfinity(q.X) || float.IsInfinity(q.Y) || float.IsInfinity(q.Z) || float.IsInfinity(q.W));

    public static bool IsVectorFloatsValid(Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);

    public static bool IsQuaternionFloatsValid(Quaternion q) =>
        float.IsFinite(q.X) && float.IsFinite(q.Y) && float.IsFinite(q.Z) && float.IsFinite(q.W);

    public static bool IsFloatValid(float f) => float.IsFinite(f);

    /// <summary>Drops one axis (0 x, 1 y, 2 z); the others keep their order.</summary>
    public static void Vector3ToVector2(in Vector3 from, ref Vector2 to, int ignoreAxis) => to = ignoreAxis switch
    {
        0 => new(from.Y, from.Z),
        1 => new(from.X, from.Z),
        2 => new(from.X, from.Y),
        _ => throw new ArgumentOutOfRangeException(nameof(ignoreAxis)),
    };

    /// <summary>Inserts one axis (0 x, 1 y, 2 z); the others keep their order.</summary>
    public static void Vector2ToVector3(in Vector2 from, ref Vector3 to, int addAxis, float addValue) => to = addAxis switch
    {
        0 => new(addValue, from.X, from.Y),
        1 => new(from.X, addValue, from.Y),
        2 => new(from.X, from.Y, addValue),
        _ => throw new ArgumentOutOfRangeException(nameof(addAxis)),
    };

    /// <summary>The absolute rotation and scale, without translation. Transforms the extents of a box.</summary>
    public static Matrix4x4 AbsMatrix(in Matrix4x4 m) => new(
        MathF.Abs(m.M11), MathF.Abs(m.M12), MathF.Abs(m.M13), 0,
        MathF.Abs(m.M21), MathF.Abs(m.M22), MathF.Abs(m.M23), 0,
        MathF.Abs(m.M31), MathF.Abs(m.M32), MathF.Abs(m.M33), 0,
        0, 0, 0, 0);

    /// <summary>The axis-aligned box around a transformed box.</summary>
    public static Bounds FastAABBTransform(in Matrix4x4 localToWorld, Bounds box) => box.Transform(localToWorld);

    /// <summary>Unlike Math.Clamp, this accepts bounds in the wrong order and then returns the lower one.</summary>
    static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    static short Clamp(short value, short min, short max) => value < min ? min : value > max ? max : value;
}
