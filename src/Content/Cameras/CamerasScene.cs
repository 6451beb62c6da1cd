using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// An avatar walks about, filmed by a camera. WASD walk, the mouse turns, 1 to 8 choose the camera, and N goes to the next position that is
/// hard to film.
/// </summary>
static class CamerasScene
{
    const byte Grass = 11, DarkGrass = 12, Brick = 30, Wood = 31, Cobble = 32, Rock = 21;

    internal static IEnumerable<SceneObject> Build()
    {
        yield return Daylight.Create();
        yield return CameraTemplates.MainCamera();
        yield return new SceneObject("Keys") { Components = { new PlayKeys() } };
        yield return new SceneObject(
            "Village") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new Village() } };
        yield return new SceneObject("Stroller")
        {
            Children =
            {
                new SceneObject("Body")
                {
                    Components = { new MeshFilter { Mesh = CrowdScene.Figure("#F2C9A0", "#3B82F6", new(4)) }, new MeshRenderer() },
                },
            },
            Components =
            {
                new Stroller
                {
                    Places = [(new(0, 0, -6), 30), (new(8, 0, -1), 180), (new(11, 0, 0), 0), (new(11, 0, 5), 90), (new(-9, 0, 8), 0),
                        (new(-9, 0, 14), 90)],
                },
            },
        };
    }

    /// <summary>A lawn with a house, whose door has the minimum height, and a mine that gets narrower.</summary>
    sealed class Village : Component
    {
        protected override void Start()
        {
            var world = new OfflineCubeWorld { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial };
            var model = new RuntimePrototypeCubeModel(world.Inventory);
            for (int x = -30; x < 30; x++)
                for (int z = -30; z < 30; z++)
                    Put(x, -1, z, (x / 3 + z / 3 & 1) == 0 ? Grass : DarkGrass);
            for (int x = 6; x <= 16; x++)
                for (int z = 0; z <= 9; z++)
                {
                    bool isWall = x is 6 or 16 || z is 0 or 9;
                    Put(x, -1, z, Cobble);
                    Put(x, 3, z, Wood);
                    for (int y = 0; y < 3; y++)
                        if (isWall && !(x == 11 && z == 0 && y < 2))
                            Put(x, y, z, Brick);
                }
            for (int x = -14; x <= -4; x++)
                for (int z = 4; z <= 18; z++)
                    for (int y = 0; y < 5; y++)
                        if (!(Math.Abs(x + 9) <= (z < 9 ? 1 : 0) && y < (z < 9 ? 3 : 2)) && !(z == 14 && y < 2 && x > -12))
                            Put(x, y, z, Rock);
            // The position of a cell is its center, so this puts the top of the ground at height 0.
            world.Show(model, 1).SceneObject.Transform.Position = new(0, 0.5f, 0);
            world.Inventory.LateUpdate();

            void Put(int x, int y, int z, byte material) => model.AddCube(new(x, y, z), new(new CubeCell(material)));
        }
    }
}
