/*
 * Yields three root objects one by one: a camera with preset places, a directional light and the
 * world itself. The package is not read while Build is enumerated, but when WorldLoader starts.
 * WorldLoader takes the cube material from the MaterialLoader beside it, so the two components
 * belong on the same object. Once the cubes are shown, it makes a lamp for each point light in the
 * package.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// A flight through the world that new players start in. Keys 1 to 9 go to interesting positions, and T switches between dusk and day.
/// </summary>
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
                        SampleWorld.BestView,
                        (new(0, 5, -133), 0, 0),
                        (new(14, 9, -69), 2, -42),
                        (new(20, 8.6f, -52), 0, 160),
                        (new(0, 10, -26), 5, 0),
                        (new(-40, 9, 60), 0, -30),
                        (new(-60, 40, -40), 8, -30),
                        (new(88, 56, 10), 15, 240),
                        (new(230, 50, -150), 12, -55),
                    ],
                },
            },
        };
        yield return new SceneObject("Sun") { Components = { new Light { Kind = LightKind.Directional }, new DayAndDusk() } };
        yield return new SceneObject(
            "World") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new WorldLoader() } };
    }

    sealed class WorldLoader : Component
    {
        protected override void Start()
        {
            WaterTemplates.Sea(0);
            var package = SampleWorld.Read();
            SampleWorld.Show(package, new() { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial });
            // Only point lights are picked out here; a lamp takes nothing but position, color,
            // range and intensity from its entry.
            foreach (var light in package.WorldObjects.Values.Where(
                worldObject => worldObject.WorldObjectType == WorldObjectType.PointLight))
            {
                var lamp = SceneObject.Create("Lamp", Object);
                lamp.Transform.Position = light.Position;
                // The array needs at least three values, as a shorter one throws at the index. A
                // fourth would be ignored.
                var color = (float[])light.Data!["color"]!;
                lamp.Add(new Light { Color = new(color[0], color[1], color[2]), Range = (float)light.Data["range"]!,
                    Intensity = (float)light.Data["intensity"]! });
            }
        }
    }
}
