using System.Numerics;

namespace Pavuro.Spare;

/// <summary>
/// Transforms as matrices for column vectors: [row, column], with the translation in the last column. <see cref="System.Numerics"/> uses
/// the transposed form, so apply these with <see cref="TransformPoint"/>.
/// </summary>
public static class MatrixMath
{
    /// <summary>Sets the rotation in the upper left 3x3 block. All other entries are zero, including the last one.</summary>
    public static void ToRotationMatrix(out Matrix4x4 m, Quaternion q)
    {
        float x2 = 2 * q.X, y2 = 2 * q.Y, z2 = 2 * q.Z;
        m = default;
        m[0, 0] = 1 - (q.Y * y2 + q.Z * z2);
        m[0, 1] = q.X * y2 - q.W * z2;
        m[0, 2] = q.X * z2 + q.W * y2;
        m[1, 0] = q.X * y2 + q.W * z2;
        m[1, 1] = 1 - (q.X * x2 + q.Z * z2);
        m[1, 2] = q.Y * z2 - q.W * x2;
        m[2, 0] = q.X * z2 - q.W * y2;
        m[2, 1] = q.Y * z2 + q.W * x2;
        m[2, 2] = 1 - (q.X * x2 + q.Y * y2);
    }

    /// <summary>Scales, then rotates, then translates.</summary>
    public static Matrix4x4 MakeTransform(Vector3 position, Vector3 scale, Quaternion orientation)
    {
        ToRotationMatrix(out var m, orientation);
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
                m[row, column] *= scale[column];
            m[row, 3] = position[row];
        }
        m[3, 3] = 1;
        return m;
    }

    /// <summary>The inverse of <see cref="MakeTransform"/> for the same values.</summary>
    public static Matrix4x4 MakeInverseTransform(Vector3 position, Vector3 scale, Quaternion orientation)
    {
        var back = QuaternionMath.Inverse(orientation);
        var moved = Vector3.Transform(-position, back);
        ToRotationMatrix(out var m, back);
        for (int row = 0; row < 3; row++)
        {
            float shrink = 1 / scale[row];
            for (int column = 0; column < 3; column++)
                m[row, column] *= shrink;
            m[row, 3] = moved[row] * shrink;
        }
        m[3, 3] = 1;
        return m;
    }

    /// <summary>The general inverse. If there is none, the entries aren't finite.</summary>
    public static Matrix4x4 Inverse(Matrix4x4 m)
    {
        Matrix4x4.Invert(m, out var inverse);
        return inverse;
    }

    public static Vector3 TransformPoint(in Matrix4x4 m, Vector3 point) => new(
        m.M11 * point.X + m.M12 * point.Y + m.M13 * point.Z + m.M14,
        m.M21 * point.X + m.M22 * point.Y + m.M23 * point.Z + m.M24,
        m.M31 * point.X + m.M32 * point.Y + m.M33 * point.Z + m.M34);
}

public static class QuaternionMath
{
    public static Quaternion Conjugate(Quaternion q) => new(-q.X, -q.Y, -q.Z, q.W);

    public static float MagnitudeSquared(Quaternion q) => q.W * q.W + q.X * q.X + q.Y * q.Y + q.Z * q.Z;

    public static Quaternion Inverse(Quaternion q)
    {
        var conjugate = Conjugate(q);
        float square = MagnitudeSquared(conjugate);
        return new(conjugate.X / square, conjugate.Y / square, conjugate.Z / square, conjugate.W / square);
    }
}
