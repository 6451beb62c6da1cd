/*
 * Yields a demo scene of camera, cube animators, sun and a terrain object. One RollingTerrain
 * gives both the heights for the camera places and the cube data, so the viewpoints fit the land.
 * ModelLoader builds the cube world and the sample wall in Start, handles explosions in Update and
 * passes LateUpdate on to the inventory.
 */
using Pavuro.Client.Physics;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// A land of half a million cubes. The T key switches between dusk and day, and X triggers an explosion where the camera looks.
/// </summary>
static class CubesScene
{
    const float Scale = 4;

    internal static IEnumerable<SceneObject> Build()
    {
        var terrain = new RollingTerrain();
        // Places the sample wall, and two of the camera places are offsets from it, so they move
        // along with it.
        var samples = Above(terrain, -10, -60, 6);
        yield return new SceneObject("Camera")
        {
            Components =
            {
                new Camera { Far = 900 },
                new FlyingCamera
                {
                    Places =
                    [
                        (Above(terrain, -20, -40, 5), 8, 35),
                        (Above(terrain, -90, -90, 90), 22, 45),
                        (Above(terrain, 14, 6, 7), 18, -60),
                        (Above(terrain, 20, -70, 3), 5, 120),
                        (samples + new Vector3(13, 9, -17), 3, 0),
                        (samples + new Vector3(3, 5, -5), 20, -25),
                        (Above(terrain, -14, -45, 7), 32, 40),
                    ],
                },
            },
        };
        yield return ThemesContent.CubeAnimators();
        yield return new SceneObject("Sun") { Components = { new Light { Kind = LightKind.Directional }, new DayAndDusk() } };
        yield return new SceneObject(
            "Terrain") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") },
                new ModelLoader { Terrain = terrain, Samples = samples } } };
    }

    /// <summary>
    /// Takes x and z in cubes but height in world units: Above(terrain, -10, -60, 6) gives x -40, z
    /// -240 and a y of four times the terrain height plus 6.
    /// </summary>
    static Vector3 Above(RollingTerrain terrain, float x, float z, float height) =>
        new(x * Scale, terrain.HeightAt(x, z) * Scale + height, z * Scale);

    /// <summary>Shows the land, with a wall above it that has a block of each material.</summary>
    sealed class ModelLoader : Component
    {
        public required RollingTerrain Terrain { get; set; }

        public Vector3 Samples { get; set; }

        OfflineCubeWorld world = null!;
        OfflineTerrain terrain = null!;

        protected override void Start()
        {
            // Comes first because the terrain and the wall both take the inventory of this world.
            // The material is read from the MaterialLoader on the same object, which must
            // therefore be there.
            world = new OfflineCubeWorld { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial };
            terrain = new(world, new(world.Inventory, 1, 1, Scale, Terrain.Data()));

            var wall = new RuntimePrototypeCubeModel(world.Inventory);
            // Ten materials to a row and six rows, each a block of 2 by 2 by 2 cubes with a gap of
            // one. Material 23 with i = 5 lands at x 10, y 6, z 1.
            for (int material = 0; material < 60; material++)
                for (int i = 0; i < 8; i++)
                    wall.AddCube(new(material % 10 * 3 + (i & 1), material / 10 * 3 + (i >> 1 & 1), i >> 2),
                        new(new CubeCell((byte)material)));
            // Closes the back at z 2, right behind the blocks, and reaches one cube past their
            // outer edges, which are 0 to 28 across and 0 to 16 up.
            for (int x = -1; x < 30; x++)
                for (int y = -1; y < 18; y++)
                    wall.AddCube(new(x, y, 2), new(new CubeCell(21)));
            world.Show(wall, 3).SceneObject.Transform.Position = Samples;
        }

        protected override void Update()
        {
            if (!Input.WentDown(Key.X) || Camera.Main is not { } camera)
                return;
            var eye = camera.Transform;
            if (CollisionDetection.QBHit(new(eye.Position, eye.Forward), out var hit, camera.Far, null, (int)LayerFlags.Default))
                terrain.Explode(hit.Point, hit.Normal, RuntimeEventType.Bazooka);
        }

        protected override void LateUpdate() => world.Inventory.LateUpdate();
    }
}
