/*
 * Yields the objects of the scene one by one: light and sky, camera, island, sea, then the things
 * that stand on the land. Those take their height from Island.Ground, which is static, so they can
 * be placed before the island has built its cubes. Evening also changes the shared Atmosphere, and
 * it does so when the caller asks for the first object, because Build is an iterator. Thing is the
 * common helper for an object with one mesh and one material.
 */
namespace Pavuro.Content;

/// <summary>A small island in the evening: low sun, long shadows, lanterns, a fire, water and fireflies.</summary>
static class LightScene
{
    static readonly Vector3[] lanterns = [new(-3.5f, 0, -3.5f), new(4.5f, 0, -1.5f), new(-6.5f, 0, 3.5f), new(3.5f, 0, 6.5f),
        new(12.5f, 0, -6.5f)];

    internal static IEnumerable<SceneObject> Build()
    {
        yield return Evening();
        yield return new SceneObject("Camera")
        {
            Components =
            {
                new Camera { Far = 500, FieldOfView = 52 },
                new AudioListener(),
                new FlyingCamera
                {
                    Places =
                    [
                        (new(9, 8.5f, -17), 14, -28),
                        (new(-1.5f, 4.2f, -6), 4, 18),
                        (new(26, 22, -30), 24, -40),
                        (new(6, 4.5f, 4), -4, 232),
                    ],
                },
            },
        };
        yield return new SceneObject("Island") { Components = { new Island() } };
        yield return new SceneObject("Sea")
        {
            Transform = { LocalPosition = new(0, Island.SeaLevel, 0), LocalScale = new(900, 1, 900) },
            Components = { new MeshFilter { Mesh = Shapes.Plate },
                new MeshRenderer { SharedMaterial = new("LitFade") { Color = "#3F9FD8D0" }, Shadows = ShadowMode.Off } },
        };
        // The heights in the table are 0 and get replaced by the ground's.
        foreach (var place in lanterns)
            yield return Lantern(place with { Y = Island.Ground(place) });

        // The middle of the island is flat, so this is 3, and it serves the fire, logs and friends
        // alike.
        float ground = Island.Ground(default);
        yield return EffectsScene.Fire(new(0.5f, ground + 0.1f, 0.5f));
        var log = Shapes.SoftBox(new(0.3f, 0.3f, 1.5f), 0.06f);
        var wood = new Material("Lit") { Color = "#7A4A2C" };
        // Turned by 0, 60 and 120 degrees about the same centre, the three logs cross as a star
        // with six ends.
        for (int i = 0; i < 3; i++)
            yield return Thing("Log", log, wood, new(0.5f, ground + 0.1f, 0.5f), i * 60);

        // The fixed seed gives the same scene each time. Figure receives this generator too, so
        // numbers drawn there shift where the fireflies start.
        var random = new Random(3);
        var shirt = new Color[] { "#3B82F6", "#EF4444", "#FACC15", "#22C55E" };
        for (int i = 0; i < shirt.Length; i++)
        {
            // Directions of 60, 135, 210 and 285 degrees leave a wider gap of 135 in the circle.
            // The yaw of 240 + i * 75 is the opposite direction, back toward the fire.
            var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, 60 + i * 75, 0));
            yield return Thing("Friend", CrowdScene.Figure(i % 2 == 0 ? "#F2C9A0" : "#8D5A3B", shirt[i], random), new("Lit"),
                new Vector3(0.5f, ground, 0.5f) + way * 2.6f, 240 + i * 75);
        }
        // The upper bounds are exclusive: x goes from -9 to 8 and z from -8 to 7.
        for (int i = 0; i < 7; i++)
            yield return Firefly(new(random.Next(-9, 9), 0, random.Next(-8, 8)), i);
    }

    static SceneObject Evening()
    {
        var sun = Daylight.Create(24);
        // Has to be set by now, so it is read after Daylight.Create.
        var sky = Atmosphere.Sky!;
        sky.SetColor("_TopColor", "#3C6CB8");
        sky.SetColor("_BottomColor", "#F2C6A0");
        sky.SetColor("_GroundColor", "#F2C6A0");
        sky.SetColor("_SunTint", "#FFD08A");
        sky.SetFloat("_SunSize", 1);
        (Atmosphere.FogColor, Atmosphere.FogDensity, Atmosphere.Ambient) = ("#EBC4A4", 0.0055f, "#66709C");
        // Overrides what Daylight.Create chose; the sun must carry a Light.
        var light = sun.Get<Light>()!;
        (light.Color, light.Intensity) = ("#FFC183", 0.75f);
        sun.Transform.LocalAngles = new(24, 62, 0);
        sun.Add(new LensFlare { Flare = new(Assets.Texture("effects/glow"), new(0, 0.5f, "#FFC98060"), new(0.6f, 0.06f, "#80C0FF30"),
            new(1.3f, 0.12f, "#FFB06030"), new(1.7f, 0.05f, "#A0FFB030")) });
        return sun;
    }

    /// <summary>
    /// Place is the foot. The post spans heights 0 to 2, the lamp 1.99 to 2.41 and the hat 2.40 to
    /// 2.52, so they overlap slightly and show no gap.
    /// </summary>
    static SceneObject Lantern(Vector3 place)
    {
        var iron = new Material("Lit") { Color = "#3A4256" };
        var glass = new Material("Lit") { Color = "#FFD27A" };
        glass.SetColor("_EmissionColor", "#FFB85A");
        var lamp = Thing("Lamp", Shapes.SoftBox(new(0.34f, 0.42f, 0.34f), 0.05f), glass, new(0, 2.2f, 0));
        // The light sits at the centre of this box, so its own glass shouldn't cast shadows.
        lamp.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        lamp.Add(new Light { Color = "#FFB35C", Range = 7, Intensity = 1.3f });
        // With no rate or speed, the single burst leaves one particle hanging still as a halo.
        lamp.Add(new ParticleSystem
        {
            SharedMaterial = EffectsScene.Look("Glow", "effects/glow"), StartColor = "#FFB85A70", Size = 2.2f, Speed = 0, Lifetime = 1000,
            Rate = 0, Bursts = [new(0, 1)],
        });
        return new("Lantern")
        {
            Transform = { LocalPosition = place },
            Children =
            {
                Thing("Post", Shapes.SoftBox(new(0.16f, 2, 0.16f), 0.03f), iron, new(0, 1, 0)), lamp,
                Thing("Hat", Shapes.SoftBox(new(0.5f, 0.12f, 0.5f), 0.04f), iron, new(0, 2.46f, 0)),
            },
        };
    }

    /// <summary>
    /// The component takes this position as its centre and bobs by 0.5, so it stays 1.1 to 2.1
    /// above the ground of its starting cell. The number spreads the phases.
    /// </summary>
    static SceneObject Firefly(Vector3 place, int number) => new("Firefly")
    {
        Transform = { LocalPosition = place with { Y = Island.Ground(place) + 1.6f } },
        Components =
        {
            new Firefly { Phase = number * 1.7f },
            new Light { Color = "#D8FF6A", Range = 2.5f, Intensity = 0.8f },
            new TrailRenderer { Lifetime = 0.9f, StartWidth = 0.09f, StartColor = "#E6FF8A", EndColor = "#8AFF6A00",
                SharedMaterial = EffectsScene.Look("Glow", "effects/soft") },
        },
    };

    static SceneObject Thing(string name, Mesh mesh, Material material, Vector3 position, float yaw = 0) => new(name)
    {
        Transform = { LocalPosition = position, LocalAngles = new(0, yaw, 0) },
        Components = { new MeshFilter { Mesh = mesh }, new MeshRenderer { SharedMaterial = material } },
    };
}
