namespace Pavuro.Client.World;

/// <summary>The objects of the world by their id. So far it only knows which one contains all others.</summary>
public class QBWorldObjectClientManager
{
    public QBGroup? RootGroup { get; set; }
}
