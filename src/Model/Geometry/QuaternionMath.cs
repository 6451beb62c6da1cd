/*
 * Inverts quaternions of any length but zero by dividing the conjugate by the squared length.
 */
using System.Numerics;

namespace Pavuro.Model;

public static class QuaternionMath
{
    public static Quaternion Conjugate(Quaternion q) => new(-q.X, -q.Y, -q.Z, q.W);

    public static float MagnitudeSquared(Quaternion q) => q.W * q.W + q.X * q.X + q.Y * q.Y + q.Z * q.Z;

    public static Quaternion Inverse(Quaternion q)
    {
        var conjugate = Conjugate(q);
        // Conjugating only flips signs, so this equals q's own squared length.
        float square = MagnitudeSquared(conjugate);
        return new(conjugate.X / square, conjugate.Y / square, conjugate.Z / square, conjugate.W / square);
    }
}
