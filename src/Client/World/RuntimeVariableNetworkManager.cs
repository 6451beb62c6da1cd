namespace Pavuro.Client.World;

/// <summary>Tells the server which values of the client's own objects have changed. Being built here.</summary>
public sealed class RuntimeVariableNetworkManager
{
    /// <summary>Once a frame while playing.</summary>
    public void SendRuntimeData()
    {
    }
}
