/*
 * Lets two builders make random edits to twelve models that start from one shared prototype, and
 * checks that they end with equal cubes. Edits, updates and reconnections are mixed by a seeded
 * random number, so a seed repeats the same choices. At the end both builders settle, and a third
 * client that joins only then shows what the server holds. Each builder is compared with it, model
 * by model.
 */
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Several builders edit the same cubes on a real server.</summary>
public class BuildersTest : CubeTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Cubes_BuildersEditConcurrently_AreEqualForEverybody(int seed)
    {
        var random = new Random(seed);
        int[] models = [];
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        // The array models stays empty until the server creates its sample world through this
        // lambda, so it can be indexed only after Start.
        using (var server = GameServer.Start(new() { DataFolder = folder, SampleWorld = () => TwelveThatShareCubes(out models) }))
        {
            CubeBuilder[] builders = [new(server, "Ann"), new(server, "Bob")];
            for (int i = 0; i < 1000; i++)
            {
                int who = random.Next(2), model = models[random.Next(12)];
                var builder = builders[who];
                // Only 8 cells per model, so the builders often hit the same one.
                var cell = new IntVector(random.Next(14, 18), random.Next(2), 0);
                switch (random.Next(20))
                {
                    case < 8:
                        builder.Edit(model).AddCube(cell, new(new CubeCell((byte)random.Next(20))));
                        break;
                    case < 12:
                        builder.Edit(model).RemoveCube(cell);
                        break;
                    case < 14:
                        builder.Edit(model).ReplaceCube(cell, (byte)random.Next(20));
                        break;
                    case < 17:
                        builder.FindCubeModel(model)!.PrototypeCubeModel.HandleDelta();
                        break;
                    case < 19:
                        builder.Listen();
                        break;
                    // About one pass in 200 reconnects a builder, some five in a test; the other
                    // draws of 19 do nothing.
                    case 19 when random.Next(10) == 0:
                        // Twice, because edits that waited for a response leave with the second call.
                        builder.Settle(models);
                        builder.Settle(models);
                        builder.Dispose();
                        builders[who] = new(server, who == 0 ? "Ann" : "Bob");
                        break;
                }
            }
            // One builder's last edits can reach the other only when that one settles later, hence
            // the alternating rounds.
            for (int round = 0; round < 4; round++)
                foreach (var builder in builders)
                    builder.Settle(models);

            using var late = new CubeBuilder(server, "Cid");
            foreach (int model in models)
            {
                // The cube at (12, 0, 0) lies outside the edited cells, whose x runs from 14 to
                // 17, so no model can become empty.
                Assert.NotEmpty(late.CubesOf(model));
                foreach (var builder in builders)
                    Assert.Equal(late.CubesOf(model), builder.CubesOf(model));
            }
            foreach (var builder in builders)
                builder.Dispose();
        }
        Directory.Delete(folder, true);
        Assert.Empty(Problems);
    }

    static Server.World TwelveThatShareCubes(out int[] models)
    {
        var world = new Server.World();
        var shared = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [new(12, 0, 0)] = new(1), [new(16, 0, 0)] = new(2) }, 1);
        models = [.. Enumerable.Range(0, 12)
            .Select(i => world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(i * 40, 0, 0), shared).Id)];
        return world;
    }
}
