namespace Pavuro.Cubes;

/// <summary>
/// Transforms the cells of a chunk into a space in which an ellipsoid is a sphere of radius 1 at the origin. Cells are axis-aligned boxes
/// in this space, unless ellipsoid and chunk are rotated against each other.
/// </summary>
readonly struct ElipsoidSpace
{
    readonly Vector3 x, y, z, backX, backY, backZ;

    /// <summary>The ellipsoid's center, in cells.</summary>
    public readonly Vector3 Center;

    /// <summary>Half the size of the ellipsoid's bounding box, in cells.</summary>
    public readonly Vector3 Reach;

    /// <summary>Whether cells are axis-aligned boxes in this space.</summary>
    public readonly bool IsStraight;

    /// <summary>The size of a cell, if cells are axis-aligned boxes.</summary>
    public readonly Vector3 Size;

    public ElipsoidSpace(in Matrix4x4 toWorld, in Matrix4x4 toCells, Vector3 center, Vector3 radius, Quaternion rotation)
    {
        Center = Vector3.Transform(center, toCells);
        x = new(toWorld.M11, toWorld.M12, toWorld.M13);
        y = new(toWorld.M21, toWorld.M22, toWorld.M23);
        z = new(toWorld.M31, toWorld.M32, toWorld.M33);
        if (!rotation.IsIdentity)
        {
            var back = Quaternion.Conjugate(rotation);
            (x, y, z) = (Vector3.Transform(x, back), Vector3.Transform(y, back), Vector3.Transform(z, back));
        }
        (x, y, z) = (x / radius, y / radius, z / radius);

        float xx = x.LengthSquared(), yy = y.LengthSquared(), zz = z.LengthSquared();
        float xy = Vector3.Dot(x, y), yz = Vector3.Dot(y, z), zx = Vector3.Dot(z, x);
        const float Slack = 1e-9f;
        IsStraight = xy * xy <= Slack * xx * yy && yz * yz <= Slack * yy * zz && zx * zx <= Slack * zz * xx;
        if (IsStraight)
        {
            // Rotating a sphere doesn't change it, so the space can be aligned with the cells.
            Size = new(MathF.Sqrt(xx), MathF.Sqrt(yy), MathF.Sqrt(zz));
            Reach = Vector3.One / Size;
            (x, y, z) = (new(Size.X, 0, 0), new(0, Size.Y, 0), new(0, 0, Size.Z));
            (backX, backY, backZ) = (new(Reach.X, 0, 0), new(0, Reach.Y, 0), new(0, 0, Reach.Z));
            return;
        }
        Size = default;
        backX = Vector3.Cross(y, z);
        float volume = Vector3.Dot(x, backX);
        backX /= volume;
        backY = Vector3.Cross(z, x) / volume;
        backZ = Vector3.Cross(x, y) / volume;
        Reach = new(backX.Length(), backY.Length(), backZ.Length());
    }

    /// <summary>Converts a vector from cells to this space.</summary>
    public Vector3 FromCells(Vector3 vector) => vector.X * x + vector.Y * y + vector.Z * z;

    /// <summary>Converts a vector from this space to cells.</summary>
    public Vector3 ToCells(Vector3 vector) => new(Vector3.Dot(vector, backX), Vector3.Dot(vector, backY), Vector3.Dot(vector, backZ));

    /// <summary>Converts a normal to cells. The result can have any length.</summary>
    public Vector3 NormalToCells(Vector3 normal) => new(Vector3.Dot(normal, x), Vector3.Dot(normal, y), Vector3.Dot(normal, z));
}
