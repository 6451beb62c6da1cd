using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>An object that builders can place in any world.</summary>
/// <param name="Id">Must never change, because worlds store from which item an object was made.</param>
/// <param name="Price">In gold. Everybody has the free items.</param>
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

    /// <summary>A package that contains only this object.</summary>
    public byte[] Package => content.Value.Package;

    /// <summary>Whether builders can save a changed copy as an item of their own.</summary>
    public bool IsResellable => Category == InventoryCategoryType.CubeModels;
}
