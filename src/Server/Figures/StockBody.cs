using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The figure that everybody has who has not built one: eight cube models, each as large as its part may be.</summary>
static class StockBody
{
    const byte BodyKind = 8;
    const float CubeSize = 0.1f;

    const byte Skin = 18;
    const byte Shirt = 6;
    const byte Trousers = 23;
    const byte Shoes = 53;
    const byte Hair = 53;
    const byte Eyes = 23;

    // The box of each part in the cells of its model; the upper corner is the last cell.
    static readonly (string Name, IntVector Min, IntVector Max, byte Material)[] parts =
    [
        ("Head", new(-4, 7, -2), new(3, 14, 5), Skin),
        ("Torso", new(-4, 2, -2), new(3, 8, 5), Shirt),
        ("RArm", new(-2, 1, -3), new(1, 7, -2), Shirt),
        ("LArm", new(-2, 1, -3), new(1, 7, -2), Shirt),
        ("RUpLeg", new(-1, 0, -1), new(3, 2, 2), Trousers),
        ("RLowLeg", new(-1, 0, -1), new(2, 1, 2), Shoes),
        ("LUpLeg", new(-1, 0, -1), new(3, 2, 2), Trousers),
        ("LLowLeg", new(-1, 0, -2), new(2, 1, 1), Shoes),
    ];

    /// <summary>The cube models of the parts, which all bodies of a world share.</summary>
    public static QBPrototype[] CreatePrototypes(World world) => [.. parts.Select(part =>
    {
        var cells = new Dictionary<IntVector, CubeCell>();
        for (int x = part.Min.X; x <= part.Max.X; x++)
            for (int y = part.Min.Y; y <= part.Max.Y; y++)
                for (int z = part.Min.Z; z <= part.Max.Z; z++)
                    cells.Add(new(x, y, z), new CubeCell(MaterialAt(part.Name, part.Material, x, y, z)));
        var prototype = world.CreatePrototype(CubeDataPacker.ToRows(cells), CubeSize, isTemporary: true);
        // It stays when the last player who shows it goes.
        prototype.InstanceCounter++;
        return prototype;
    })];

    public static WorldObjectNode Create(World world, int group, QBPrototype[] prototypes)
    {
        var body = world.Create(WorldObjectType.Blueprint, group, Vector3.Zero);
        var children = new DataDictionary();
        for (int i = 0; i < parts.Length; i++)
            children.Add(parts[i].Name, world.CreateModel(WorldObjectType.CubeModel, body.Id, Vector3.Zero, prototypes[i]).Id);
        body.Data = Blueprints.Data(BodyKind, children);
        return body;
    }

    static byte MaterialAt(string part, byte material, int x, int y, int z)
    {
        if (part != "Head")
            return material;
        if (y >= 13 || z == -2 && y >= 10)
            return Hair;
        return z == 5 && y == 11 && x is (-3 or -2 or 1 or 2) ? Eyes : material;
    }
}
