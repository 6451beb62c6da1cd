using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The figure that everybody has who has not built one: eight cube models, each as large as its part may be.</summary>
static class StockBody
{
    const float CubeSize = 0.1f;

    const byte Skin = 18;
    const byte Shirt = 6;
    const byte Trousers = 23;
    const byte Shoes = 53;
    const byte Hair = 53;
    const byte Eyes = 23;

    static readonly ObjectKind body = ObjectKinds.Of(BlueprintType.Body);

    /// <summary>The cube models of the parts, which all bodies of a world share.</summary>
    public static Prototype[] CreatePrototypes(World world) => [.. body.Parts.Select(part =>
    {
        var cells = new Dictionary<IntVector, CubeCell>();
        var (min, max, _) = part.Cubes!;
        for (int x = min.X; x <= max.X; x++)
            for (int y = min.Y; y <= max.Y; y++)
                for (int z = min.Z; z <= max.Z; z++)
                    cells.Add(new(x, y, z), new CubeCell(MaterialAt(part.Name, x, y, z)));
        var prototype = world.CreatePrototype(cells, CubeSize, isTemporary: true);
        // It stays when the last player who shows it goes.
        prototype.InstanceCount++;
        return prototype;
    })];

    public static WorldObjectNode Create(World world, int group, Prototype[] prototypes) =>
        world.CreateWhole(body, group, Vector3.Zero, part => prototypes[Array.IndexOf(body.Parts, part)]);

    static byte MaterialAt(string part, int x, int y, int z) => part switch
    {
        "Head" => y >= 13 || z == -2 && y >= 10 ? Hair : z == 5 && y == 11 && x is (-3 or -2 or 1 or 2) ? Eyes : Skin,
        "Torso" or "RArm" or "LArm" => Shirt,
        "RUpLeg" or "LUpLeg" => Trousers,
        _ => Shoes,
    };
}
