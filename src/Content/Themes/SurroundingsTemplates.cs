/*
 * Builds the models for the objects that stand for world-wide settings and adds them to the pool.
 * Gravity, sky and camera are small symbols made with Kit.Rule from parts, while the water is a
 * tank with a material of its own. Many parts rely on the order of their moves: a turn after At
 * swings a part around the origin, a turn before it only changes how the part lies.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>Objects that change the whole world: its water, gravity, sky and camera.</summary>
static class SurroundingsTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        pool.Add<QBWaterPlane>(WaterPlane());
        // The second arrow is turned after it is moved, so it lands on the opposite side, at z
        // 0.3.
        pool.Add<QBGravityCube>(Kit.Rule("Gravity",
            Form.Tube(Paint.Ink, 0.34f, 0.36f, 0.26f).At(0, 0.07f),
            Form.Ring(Paint.Steel, 0.14f, 0.045f).Turn(pitch: 90).At(0, 0.34f),
            Arrow().At(0, 0.08f, -0.3f),
            Arrow().At(0, 0.08f, -0.3f).Turn(yaw: 180)));
        var sun = new List<Part>
        {
            Form.Ball(Paint.Yellow, 0.22f).At(0.1f, 0.36f, 0.06f).Glowing(0.4f),
            Form.Ball(Paint.White, 0.15f).At(-0.22f, 0.08f, -0.12f),
            Form.Ball(Paint.White, 0.2f).At(0, 0.12f, -0.14f),
            Form.Ball(Paint.White, 0.14f).At(0.22f, 0.07f, -0.12f),
        };
        // Each ray is moved up, rolled around the origin and only then carried to the sun. It
        // starts at 0.19 from the center, inside the ball of 0.22, so no gap shows.
        for (int i = 0; i < 8; i++)
            sun.Add(Form.Tube(Paint.Orange, 0.055f, 0.13f, 0).At(0, 0.255f).Turn(roll: i * 45).At(0.1f, 0.36f, 0.08f));
        pool.Add<QBSkybox>(Kit.Rule("Sky", [.. sun]));
        pool.Add<QBCameraSettings>(Kit.Rule("Camera",
            Form.Box(Paint.Ink, 0.3f, 0.32f, 0.5f, 0.06f).At(0, 0.08f, 0.04f),
            Form.Tube(Paint.Slate, 0.11f, 0.2f, 0.15f).Turn(pitch: -90).At(0, 0.08f, -0.3f),
            Form.Disc(Paint.Sky, 0.11f, 0.03f).At(0, 0.08f, -0.4f),
            Reel(-0.08f), Reel(0.24f),
            Form.Ball(Paint.Red, 0.04f).At(0.1f, 0.26f, -0.2f).Glowing(0.7f)));

        // The tip is the point at y -0.15, so the arrow points down.
        static Part Arrow() => Form.Cut(Paint.Gold, 0.08f,
            new(0, -0.15f), new(0.15f, 0.01f), new(0.06f, 0.01f), new(0.06f, 0.14f),
            new(-0.06f, 0.14f), new(-0.06f, 0.01f), new(-0.15f, 0.01f));

        static Part Reel(float z) => Form.Tube(Paint.Red, 0.15f, 0.12f).Turn(roll: 90).At(0, 0.38f, z);
    }

    /// <summary>A tank with a sample of the water, in its color.</summary>
    static ObjectTemplate WaterPlane()
    {
        var water = new SceneObject("Water")
        {
            Components =
            {
                new MeshFilter { Mesh = MeshBuilder.Join(Form.Box(Color.White, 0.86f, 0.6f, 0.86f).At(0, -0.1f), Ripple(-0.2f),
                    Ripple(0.15f)) },
                new MeshRenderer { SharedMaterial = new(MeshBuilder.Material.Shader) { Name = "Water" } },
            },
        };
        // The material is a new one that only borrows the shader, so this color doesn't reach
        // other models.
        water.Get<MeshRenderer>()!.SharedMaterial!.SetColor("_MaskedColor", "#3F9FD8");
        var tank = MeshBuilder.Object("Tank", Form.Box(Paint.Wood, 1, 0.14f, 1, 0.05f).At(0, -0.43f), Post(45), Post(135), Post(225),
            Post(315));
        return Kit.Thing("WaterPlane", Kit.Box(1, 1, 1), water, tank).ForBuilders();

        // The one value moves the ripple along x and z alike. The water ends at -0.1 + 0.3 = 0.2,
        // so the ripple lies half above the surface.
        static Part Ripple(float z) => Form.Box("#E8F6FF", 0.5f, 0.04f, 0.08f).At(z, 0.2f, z);

        // The first 45 degrees and the final turn add up to a multiple of 90, so the posts stand
        // square to the tank, at about 0.44 in x and z.
        static Part Post(float yaw) => Form.Box(Paint.Wood, 0.12f, 0.9f, 0.12f).Turn(yaw: 45).At(0, 0, 0.62f).Turn(yaw: yaw);
    }
}
