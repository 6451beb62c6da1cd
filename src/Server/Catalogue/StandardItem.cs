using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A thing that builders can place in any world.</summary>
/// <param name="Id">Worlds remember of which item a thing was made, so an item keeps its number for ever.</param>
/// <param name="Price">In gold; what costs nothing everybody has.</param>
public sealed record StandardItem(int Id, InventoryCategoryType Category, string Name, string Description, int Price,
    Func<World, WorldObjectNode> Build)
{
    readonly Lazy<(WorldObjectType Type, byte[] Package)> content = new(() =>
    {
        var world = new World();
        var root = Build(world);
        return (root.WorldObjectType, world.WriteItem(root, Id));
    });

    public bool IsFree => Price == 0;

    public WorldObjectType Type => content.Value.Type;

    /// <summary>A world with nothing else in it.</summary>
    public byte[] Package => content.Value.Package;

    /// <summary>Who has changed it may keep that as an item of his own.</summary>
    public bool IsResellable => Category == InventoryCategoryType.CubeModels;
}
