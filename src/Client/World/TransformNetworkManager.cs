namespace Pavuro.Client.World;

/// <summary>Tells the server where the client's own objects are and moves the others' objects. Being built here.</summary>
public sealed class TransformNetworkManager
{
    /// <summary>Once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
    }
}
