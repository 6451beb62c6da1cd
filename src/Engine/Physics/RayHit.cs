using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Where a ray or a swept sphere met a collider. A sweep that overlaps at its start reports distance exactly 0.</summary>
public struct RayHit
{
    public Vector3 Point, Normal;
    public float Distance;
    public Collider Collider;

    /// <summary>Triangle of a mesh collider, else -1.</summary>
    public int Triangle;
}
