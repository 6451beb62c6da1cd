using System.Numerics;

namespace Pavuro.Spare;

/// <summary>Finds the cubes that a sphere touches, and those on its edge.</summary>
public static class SphereOverlapTest
{
    const float SQRT_3 = 1.7320508f;
    /// <summary>Half the diagonal of a cell.</summary>
    const float SQRT_3_DIV_2 = SQRT_3 / 2;

    /// <summary>Returns the results of all models that the sphere touches.</summary>
    public static CommonOverlapResult[] OverlapTest(float radius, Vector3 worldPos, IEnumerable<CommonOverlapArg> overlapArgs)
    {
        var results = new List<CommonOverlapResult>();
        foreach (var arg in overlapArgs)
            if (OverlapWo(arg, radius, worldPos, out var result))
                results.Add(result);
        return [.. results];
    }

    public static bool OverlapWo(CommonOverlapArg overlapArg, float worldRadius, Vector3 worldPos, out CommonOverlapResult overlapResult)
    {
        var wo = overlapArg.Wo;
        var cubes = new List<OverlapCubeData>();
        overlapResult = new(wo.Id, cubes);

        var model = (ICubeModel)wo;
        var center = MatrixMath.TransformPoint(MatrixMath.MakeInverseTransform(wo.Position, wo.Scale, wo.Rotation), worldPos);
        float radius = worldRadius / wo.Scale.X;
        float outer = radius + SQRT_3_DIV_2, inner = radius - SQRT_3_DIV_2;
        var min = CubeMathFunctions.LocalPosToLocalIntVector(center - new Vector3(outer));
        var size = CubeMathFunctions.LocalPosToLocalIntVector(center + new Vector3(outer)) - min + IntVector.One;

        for (int x = 0; x < size.X; x++)
            for (int y = 0; y < size.Y; y++)
            {
                // Of the previous cell: whether it contained a cube, and whether that was inside the sphere.
                bool prevContained = false, prevWithin = false;
                for (int z = 0; z < size.Z; z++)
                {
                    var cell = min + new IntVector(x, y, z);
                    if (!model.ContainsCube(cell))
                    {
                        prevContained = prevWithin = false;
                        continue;
                    }

                    float distance = SquaredDistance(cell, center);
                    bool within = distance < outer * outer;
                    if (within)
                    {
                        var state = !prevWithin && prevContained
                            ? HandleCubeOnRadiusLimit(x, cell, size, true, false, model, center, outer * outer)
                            : distance < inner * inner ? OverlapState.Within : OverlapState.OnEdge;
                        cubes.Add(new(cell, state));
                    }
                    else if (prevWithin)
                    {
                        var last = cubes[^1].CubePos;
                        cubes[^1] = new(last, HandleCubeOnRadiusLimit(x, last, size, false, true, model, center, outer * outer));
                    }
                    prevContained = true;
                    prevWithin = within;
                }
            }
        return cubes.Count > 0;
    }

    /// <summary>A cube on the edge is a corner if its neighbor further out along x is a cube outside the sphere.</summary>
    public static OverlapState HandleCubeOnRadiusLimit(int x, IntVector pos, IntVector iterationBounds, bool cubeIsWithinRadius,
        bool prevCubeIsWithinRadius, ICubeModel cubeModel, Vector3 localPosition, float localRadiusSquared)
    {
        bool up = x >= iterationBounds.X / 2;
        var neighbor = pos + new IntVector(up ? 1 : -1, 0, 0);
        if (cubeIsWithinRadius == prevCubeIsWithinRadius || !cubeModel.ContainsCube(neighbor)
            || SquaredDistance(neighbor, localPosition) < localRadiusSquared)
            return OverlapState.OnEdge;
        if (cubeIsWithinRadius)
            return up ? OverlapState.OnEdgeLeftUp : OverlapState.OnEdgeLeftDown;
        return up ? OverlapState.OnEdgeRightUp : OverlapState.OnEdgeRightDown;
    }

    static float SquaredDistance(IntVector cell, Vector3 position) =>
        Vector3.DistanceSquared(CubeMathFunctions.LocalIntVectorToLocalPos(cell), position);
}

/// <param name="Wo">The cube model to test.</param>
public readonly record struct CommonOverlapArg(QBWorldObject Wo);

public readonly record struct CommonOverlapResult(int WoId, List<OverlapCubeData> Cubes);

public readonly record struct OverlapCubeData(IntVector CubePos, OverlapState OverlapState);

/// <summary>The position of a cube in a sphere: inside, on the edge, or on a corner of the edge.</summary>
public enum OverlapState
{
    OnEdgeLeftUp = 0,
    OnEdgeRightUp = 1,
    OnEdgeRightDown = 2,
    OnEdgeLeftDown = 3,
    Within = 4,
    OnEdge = 5,
    None = 6,
}
