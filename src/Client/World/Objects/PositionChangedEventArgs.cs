namespace Pavuro.Client.World;

/// <param name="newPos">In the world.</param>
public sealed class PositionChangedEventArgs(Vector3 newPos) : EventArgs
{
    public Vector3 NewPos { get; } = newPos;
}
