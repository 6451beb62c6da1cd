namespace Pavuro.Client.World;

/// <summary>A place on something that moves by itself, wherever that goes.</summary>
public interface IRide
{
    /// <summary>Where that is seen in this frame.</summary>
    Vector3 Position { get; }
}
