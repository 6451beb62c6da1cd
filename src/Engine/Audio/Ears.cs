using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Where the world is heard from in this frame.</summary>
readonly record struct Ears(Vector3 Position, Quaternion Rotation, Vector3 Velocity);
