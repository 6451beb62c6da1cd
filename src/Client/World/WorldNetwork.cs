namespace Pavuro.Client.World;

/// <summary>The session's world. So far it reads what the server sends and knows its root; objects, cubes and links are being built here.</summary>
public sealed class WorldNetwork
{
    /// <summary>What the server sent has been built. Listeners are told in the order in which they came.</summary>
    public event EventHandler<InitializedGameQueryDataEventArgs>? InitializedGameQueryData;

    public QBWorldObjectClientManagerNetwork WorldObjectClientManager { get; } = new();

    /// <summary>The world's cube models, once it has any.</summary>
    public QBWorldInventory? WorldInventory { get; }

    public void CreateGameWorldFromQueryData(BytePacker data, int instigatorActorNumber)
    {
        var package = PavuroDataPackage.Read(data, readRuntimeData: true);
        var root = package.WorldObjects[package.RootIdWo];
        InitializedGameQueryData?.Invoke(this, new(root.WorldObjectType == WorldObjectType.Group ? new QBGroup(root) : root, instigatorActorNumber));
    }

    /// <summary>Once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
    }
}
