namespace Pavuro.Client.World;

/// <param name="newScale">Within the group.</param>
public sealed class ScaleChangedEventArgs(Vector3 newScale) : EventArgs
{
    public Vector3 NewScale { get; } = newScale;
}
