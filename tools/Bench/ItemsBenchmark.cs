using System.Numerics;
using Pavuro.Client.Items;
using Pavuro.Cubes;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Bench;

/// <summary>A frame with a thousand bullets that fly over a landscape of half a million cubes. Bullets that hit are fired again.</summary>
public sealed class ItemsBenchmark : IBenchmark
{
    const int Bullets = 1000;
    const float Speed = 80, Range = 100, Scale = 4;

    readonly OfflineCubeWorld world = new();
    OfflineCubeModel? land;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("items.bullets_1k_ms", () =>
        {
            if (land is not null)
                world.Remove(land);
            Scenes.Clear();
            Loop.Frame(0);
            var terrain = new RollingTerrain();
            land = world.Show(new(world.Inventory, 1, 1, Scale, terrain.Data()), 1);
            var gun = GameTemplates.Pool().Get<TemplatePool>()!.Entries.Values.OfType<PickupItemSixShooter>().Single();
            var bullets = new Pool { PoolSize = Bullets + 300, Template = gun.Ammunition.Template };
            new SceneObject("Pools").Add(new EnumPoolManager { Pools = [bullets] }).Object.Copy();
            var random = new Random(1);
            int fired = 0;
            Shooters shooters = null!;
            shooters = new(Fire);
            for (int i = 0; i < Bullets; i++)
                Fire();
            // By now some bullets have hit, and all fly at different heights.
            for (int i = 0; i < 100; i++)
                Loop.Frame(1 / 60f);
            if (fired < 2 * Bullets)
                throw new InvalidDataException($"Only {fired} bullets were fired.");
            return () => Loop.Frame(1 / 60f);

            void Fire()
            {
                fired++;
                float x = random.Next(-300, 300), z = random.Next(-300, 300);
                var from = new Vector3(x, terrain.HeightAt(x / Scale, z / Scale) * Scale + 4, z);
                var way = Vector3.Normalize(new(random.NextSingle() - 0.5f, random.NextSingle() * 0.2f - 0.1f, random.NextSingle() - 0.5f));
                Bullet.Fire(bullets, from, new(from, way), Speed, Range, [], shooters);
            }
        }),
    ];

    /// <summary>Fires a new bullet for each one that has hit.</summary>
    sealed class Shooters(Action fire) : IShooter
    {
        public void OnHit(Bullet bullet, VoxelHit hit) => fire();

        public void OnOutOfRange(Bullet bullet) => fire();
    }
}
