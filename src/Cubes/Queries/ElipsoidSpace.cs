namespace Pavuro.Cubes;

/// <summary>
/// The cells of a chunk as an ellipsoid sees them: a space in which it is a ball of radius 1 around the origin. Unless both lean
/// against each other, cells are boxes along the axes there, too.
/// </summary>
readonly struct ElipsoidSpace
{
    readonly Vector3 x, y, z, backX, backY, backZ;

    /// <summary>The ellipsoid's centre, in cells.</summary>
    public readonly Vector3 Center;

    /// <summary>From the centre to the sides of the box around the ellipsoid, in cells.</summary>
    public readonly Vector3 Reach;

    /// <summary>Whether cells are boxes along the axes.</summary>
    public readonly bool IsStraight;

    /// <summary>The size of a cell, if they are.</summary>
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
            // A ball stays one however it is turned: the space is turned so that it lies along the cells.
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

    /// <summary>A way in cells.</summary>
    public Vector3 FromCells(Vector3 way) => way.X * x + way.Y * y + way.Z * z;

    /// <summary>A way, in cells.</summary>
    public Vector3 ToCells(Vector3 way) => new(Vector3.Dot(way, backX), Vector3.Dot(way, backY), Vector3.Dot(way, backZ));

    /// <summary>A normal in cells, of any length.</summary>
    public Vector3 NormalToCells(Vector3 normal) => new(Vector3.Dot(normal, x), Vector3.Dot(normal, y), Vector3.Dot(normal, z));
}
