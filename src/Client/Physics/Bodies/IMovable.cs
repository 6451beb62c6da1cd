namespace Pavuro.Client.Physics;

/// <summary>A moving object.</summary>
public interface IMovable
{
    Vector3 Position { get; }

    /// <summary>In meters per second.</summary>
    Vector3 Velocity { get; }

    /// <summary>In world space.</summary>
    Bounds Bounds { get; }
}
