using System.Numerics;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>The engine's share of a frame.</summary>
public sealed class EngineBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("engine.frame_10k_objects_ms", () =>
        {
            Scenes.Clear();
            AddCamera();
            var material = new Material("Lit");
            for (int i = 0; i < 10_000; i++)
            {
                var thing = SceneObject.Create("Mover");
                thing.Add(new Mover { Home = Place(i) });
                thing.Add(new MeshFilter { Mesh = Shapes.Cube });
                thing.Add(new MeshRenderer { SharedMaterial = material });
            }
            return () => Loop.Frame(1 / 60f);
        }),
        BenchmarkCase.Milliseconds("engine.cull_10k_spheres_ms", () =>
        {
            Scenes.Clear();
            var camera = AddCamera();
            var culling = new SphereCulling { Camera = camera, Distances = [2.5f, 25, 75, 150, 300, 600, 700],
                Spheres = new Sphere[11_000], Count = 10_000 };
            for (int i = 0; i < 10_000; i++)
                culling.Spheres[i] = new(Place(i), 1 + i % 5);
            int turns = 0;
            return () =>
            {
                camera.Transform.LocalAngles = new(0, ++turns * 0.2f, 0);
                culling.Update();
            };
        }),
        BenchmarkCase.Milliseconds("engine.submit_3k_renderers_ms", () =>
        {
            Scenes.Clear();
            var driver = SilentDriver.Start();
            var camera = AddCamera();
            SceneObject.Create("Sun").Add(new Light { Kind = LightKind.Directional }).Transform.LocalAngles = new(50, 30, 0);
            var meshes = Enumerable.Range(0, 500).Select(_ => Shapes.Box(Vector3.One)).ToArray();
            var materials = Enumerable.Range(0, 60).Select(i => new Material("Lit") { Color = new(i / 60f, 1, 1) }).ToArray();
            for (int i = 0; i < 3000; i++)
            {
                var thing = SceneObject.Create("Thing");
                thing.Transform.Position = new(i % 50 - 25, i / 50 % 10, 30 + i / 500);
                thing.Add(new MeshFilter { Mesh = meshes[i * 7 % meshes.Length] });
                thing.Add(new MeshRenderer { SharedMaterial = materials[i % materials.Length] });
            }
            return () =>
            {
                GraphicsDevice.Current = driver;
                camera.RenderNow();
                GraphicsDevice.Current = null;
            };
        }),
        BenchmarkCase.PerSecond("engine.rays_5k_colliders_per_s", "rays/s", () =>
        {
            Scenes.Clear();
            var random = new Random(1);
            for (int i = 0; i < 5000; i++)
            {
                var thing = SceneObject.Create("Box");
                thing.Transform.Position = Anywhere(random, 60);
                if (i % 2 == 0)
                    thing.Transform.Rotation = Rotations.FromAngles(Anywhere(random, 180));
                thing.Add(new BoxCollider { Size = Vector3.One + Vector3.Abs(Anywhere(random, 3)) });
            }
            var rays = Enumerable.Range(0, 1000)
                .Select(_ => new Ray(Anywhere(random, 60), Vector3.Normalize(Anywhere(random, 1)))).ToArray();
            var hits = new RayHit[128];
            return (100_000, () =>
            {
                for (int i = 0; i < 100_000; i++)
                    Colliders.RayCast(rays[i % rays.Length], 100, Colliders.AllLayers, hits);
            });
        }),
    ];

    static Vector3 Anywhere(Random random, float size) =>
        new Vector3(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1) * size;

    static Vector3 Place(int i) => new(i % 100 * 4 - 200, i / 100 % 10, i / 1000 * 40 - 200);

    static Camera AddCamera() => SceneObject.Create("Camera").Add(new Camera { Far = 700 });

    sealed class Mover : Component
    {
        public Vector3 Home;

        protected internal override void Update() => Transform.LocalPosition = Home + new Vector3(0, MathF.Sin(Time.Now + Home.X), 0);
    }
}
