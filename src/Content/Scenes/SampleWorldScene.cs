/*
 * Shows a world straight from its packed file, with a camera that can fly to chosen places, a sun
 * and a sea. Build only describes the objects; the loading happens in the Start of WorldLoader,
 * which unpacks the file, makes one cube model for each prototype, and then places an instance or
 * a lamp for the world objects that need one. Cube models go through a LoneCubeWorld, whose
 * inventory is updated once at the end.
 */
using System.IO.Compression;
using Pavuro.Client.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The world that new players start in, as it lies in its file, without a server. Keys 1 to 9 go to places worth seeing.</summary>
static class SampleWorldScene
{
    internal static IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera")
        {
            Components =
            {
                new Camera { Far = 900 },
                new FlyingCamera
                {
                    Places =
                    [
                        (new(0, 5, -133), 0, 0),
                        (new(-14, 10, -82), 5, 25),
                        (new(40, 70, -110), 22, -30),
                        (new(-40, 9, 60), 0, -30),
                        (new(-50, 64, 74), 15, 0),
                        (new(-44, 60.5f, 80), 15, -80),
                        (new(-90, 24, -52), 12, 80),
                        (new(88, 56, 10), 15, 240),
                        (new(230, 50, -150), 12, -55),
                    ],
                },
            },
        };
        yield return new SceneObject("Sun") { Components = { new Light { Kind = LightKind.Directional }, new DayAndDusk() } };
        yield return new SceneObject("Sea")
        {
            Transform = { LocalScale = new(3000, 1, 3000) },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = new("LitFade") { Color = "#3F9FD8D0" }, Shadows = ShadowMode.Off } },
        };
        yield return new SceneObject("World") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new WorldLoader() } };
    }

    /// <summary>
    /// Must sit on the same object as a MaterialLoader, which supplies the material of the cubes.
    /// </summary>
    sealed class WorldLoader : Component
    {
        protected override void Start()
        {
            var world = new LoneCubeWorld { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial };
            var package = Read(Path.Combine(Assets.Folder, "worlds", "sample.world"));
            // Keyed by prototype ID, so objects with the same prototype share one model and its
            // cubes.
            var models = package.Prototypes.Values.ToDictionary(model => model.ID, model =>
                new RuntimePrototypeCubeModel(world.Inventory, model.ID, 0, model.Scale, QBPrototype.GetPrototypeData(model.Cubes)));
            foreach (var thing in package.WorldObjects.Values)
            {
                var above = package.WorldObjects.GetValueOrDefault(thing.GroupId);
                // Changes the position in place from relative to absolute, which is why the order
                // matters: with an outer group at 5, an inner one at 3 becomes 8, and its member
                // at 1 becomes 9. Visited before its group, that member would end at 4. Objects
                // without a group add zero.
                thing.Position += above?.Position ?? default;   // groups stand before their members, and none is turned
                // An object with neither a prototype nor a light, such as a plain group, shows
                // nothing, but its position still counts for its members.
                if (thing.Data!.TryGetValue("protoTypeID", out object? id))
                    Stand(world.Show(models[(int)id!], thing.Id).SceneObject, thing);
                else if (thing.WorldObjectType == WorldObjectType.PointLight)
                {
                    var color = (float[])thing.Data["color"]!;
                    var lamp = SceneObject.Create("Lamp");
                    Stand(lamp, thing);
                    lamp.Add(new Light { Color = new(color[0], color[1], color[2]), Range = (float)thing.Data["range"]!, Intensity = (float)thing.Data["intensity"]! });
                }
            }
            // Runs after all objects are shown, and only once, as the world here is a local of
            // Start.
            world.Inventory.LateUpdate();
        }

        static void Stand(SceneObject sceneObject, QBWorldObject thing) =>
            (sceneObject.Transform.Position, sceneObject.Transform.Rotation) = (thing.Position, thing.Rotation);

        static PavuroDataPackage Read(string path)
        {
            using var content = new MemoryStream();
            using (var file = new BrotliStream(File.OpenRead(path), CompressionMode.Decompress))
                file.CopyTo(content);
            // The buffer of a MemoryStream can be longer than what was written to it, so the
            // length is passed along.
            return PavuroDataPackage.Read(new BytePacker(content.GetBuffer(), 0, (int)content.Length), false);
        }
    }
}
