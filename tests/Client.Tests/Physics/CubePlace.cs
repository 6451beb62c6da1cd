using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

/// <summary>A place for cube models that tests can collide with.</summary>
sealed class CubePlace : IDisposable
{
    readonly OfflineCubeWorld world = new();
    readonly List<OfflineCubeModel> models = [];

    public CubePlace()
    {
        // The session of an earlier test wouldn't know these models, so nothing would collide with them.
        QBGameControllerBase.GameOrNull = null;
        // Remove objects that other tests have left behind.
        var found = new Collider[1000];
        while (Colliders.OverlapBox(new(Vector3.Zero, new(100_000)), Colliders.AllLayers, found) is > 0 and int count)
        {
            foreach (var collider in found.AsSpan(0, count))
                collider.Object.Root.Destroy();
            Loop.Frame(0);
        }
    }

    /// <summary>Creates a cube like builders shape them: full, with a sloping top, or with some corners moved inwards.</summary>
    public static CubeCell Cut(Random random)
    {
        var corners = CubeBase.IdentityByteCorners;
        int kind = random.Next(4);
        for (int i = 0; i < 8; i++)
        {
            if (kind == 1 && i < 4)
                corners[i] -= (byte)(5 * random.Next(5));
            else if (kind == 2 && random.Next(3) == 0)
                corners[i] = (byte)(corners[i] + (corners[i] >= 100 ? -25 : 25));
        }
        return new(corners, Cube.CreateMaterialArray((byte)random.Next(1, 24)));
    }

    /// <summary>Adds a model with 10 cells along each side, filled by a function that is called for every cell.</summary>
    public OfflineCubeModel Add(float scale, Action<IntVector, Action<IntVector, CubeCell>> fill)
    {
        var prototype = new RuntimePrototypeCubeModel(world.Inventory) { Scale = scale };
        for (int x = -5; x < 5; x++)
            for (int y = -5; y < 5; y++)
                for (int z = -5; z < 5; z++)
                    fill(new(x, y, z), (cell, cube) => prototype.AddCube(cell, new(cube)));
        return Add(prototype);
    }

    public OfflineCubeModel Add(RuntimePrototypeCubeModel prototype)
    {
        var model = world.Show(prototype, models.Count + 1);
        models.Add(model);
        world.Inventory.LateUpdate();
        return model;
    }

    /// <summary>Adds level ground, with its surface at height 0.</summary>
    public void AddFloor(byte material = 21, int half = 60)
    {
        var floor = Prototype(1);
        for (int x = -half; x <= half; x++)
            for (int z = -half; z <= half; z++)
                floor.AddCube(new(x, 0, z), new(new CubeCell(material)));
        Add(floor).SceneObject.Transform.Position = new(0, -0.5f, 0);
    }

    /// <summary>Adds a block between two corners.</summary>
    public OfflineCubeModel AddBlock(Vector3 min, Vector3 max, byte material = 21)
    {
        var block = Prototype(1);
        block.AddCube(default, new(new CubeCell(material)));
        var model = Add(block);
        model.SceneObject.Transform.Position = (min + max) / 2;
        model.SceneObject.Transform.LocalScale = max - min;
        return model;
    }

    public RuntimePrototypeCubeModel Prototype(float scale) => new(world.Inventory) { Scale = scale };

    public RuntimePrototypeCubeModel Prototype(float scale, byte[] data) => new(world.Inventory, 1, 1, scale, data);

    public void Dispose()
    {
        foreach (var model in models)
            world.Remove(model);
        Loop.Frame(0);
    }
}
