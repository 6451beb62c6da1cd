namespace Pavuro.Client.Physics;

/// <summary>Something that moves through the world.</summary>
public interface IMovable
{
    Vector3 Position { get; }

    /// <summary>Metres a second.</summary>
    Vector3 Velocity { get; }

    /// <summary>In the world.</summary>
    Bounds Bounds { get; }
}
