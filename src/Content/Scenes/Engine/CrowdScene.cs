/*
 * Builds a heavy scene for the engine: a striped pitch, a stand of forty steps, and ten thousand
 * objects that each carry a WaveJumper. Spectators pick from a small set of ready meshes and
 * materials, whereas the unseen objects have no mesh and cost only their movement. Steps and
 * spectators use the same formulas for height and depth, so a change to one must be made to the
 * other.
 */
namespace Pavuro.Content;

/// <summary>Three thousand spectators doing the wave, and seven thousand invisible objects that move with them.</summary>
static class CrowdScene
{
    /// <summary>
    /// Spectators should be a multiple of Rows: 3000 / 40 gives 75 seats in each row.
    /// </summary>
    const int Spectators = 3000, Unseen = 7000, Rows = 40;

    static readonly Color[] shirts = ["#3B82F6", "#EF4444", "#22C55E", "#FACC15", "#F8FAFC", "#F97316"];
    static readonly Color[] skins = ["#F2C9A0", "#D9A06B", "#8D5A3B", "#F7DDC0"];

    internal static IEnumerable<SceneObject> Build()
    {
        yield return Daylight.Create(50);
        yield return new SceneObject("Camera")
        {
            Transform = { LocalPosition = new(0, 6.5f, -9), LocalAngles = new(-1, 0, 0) },
            Components = { new Camera { Far = 400, FieldOfView = 55 } },
        };
        yield return Pitch();

        var stand = new SceneObject("Stand");
        var step = Shapes.SoftBox(new(100, 1, 1.6f), 0.08f);
        var concrete = new Material("Lit") { Color = "#B9B4AA" };
        // Each step is 1 high and its centre lies 0.49 below the row's height, so its top ends
        // 0.01 above the level where the spectators stand. As the rise is just 0.8, the steps
        // overlap and leave no gaps.
        for (int row = 0; row < Rows; row++)
            stand.Children.Add(new SceneObject("Step")
            {
                Transform = { LocalPosition = new(0, row * 0.8f - 0.49f, 12 + row * 1.6f) },
                Components = { new MeshFilter { Mesh = step }, new MeshRenderer { SharedMaterial = concrete } },
            });
        yield return stand;

        // The fixed seed gives the same crowd on every run. Figures, places, turns and choices all
        // draw from it in turn, so one more draw anywhere changes everything after it.
        var random = new Random(7);
        // ToArray builds the 48 meshes once; without it, each use would build them again and draw
        // more random numbers. Four skins and six shirts repeat as pairs after 12 figures, but
        // height, trousers and hair still differ.
        var figures = Enumerable.Range(0, 48).Select(i => Figure(skins[i % skins.Length], shirts[i % shirts.Length], random)).ToArray();
        // As many materials as a busy world has.
        var materials = Enumerable.Range(0, 60)
            .Select(i => new Material("Lit") { Color = Color.Lerp("#D8D8E0", Color.White, i / 59f) }).ToArray();
        var crowd = new SceneObject("Crowd");
        for (int i = 0; i < Spectators; i++)
        {
            // Fills the stand column by column: number 123 gets row 3 and seat 3.
            int row = i % Rows, seat = i / Rows;
            // Seats run from x = -48.75 to about 47.75, within the step's width of 100.
            var place = new Vector3((seat - Spectators / Rows / 2f) * 1.3f + random.NextSingle() * 0.3f, row * 0.8f, 12 + row * 1.6f);
            // Faces have their eyes towards +Z, so a turn of about 180 degrees makes them look at
            // the pitch and the camera.
            crowd.Children.Add(new SceneObject("Spectator")
            {
                Transform = { LocalPosition = place, LocalAngles = new(0, 180 + random.Next(-15, 15), 0) },
                Components = { new WaveJumper(), new MeshFilter { Mesh = figures[random.Next(figures.Length)] },
                    new MeshRenderer { SharedMaterial = materials[random.Next(materials.Length)] } },
            });
        }
        // A flat grid of 100 by 70: number 250 stands at x = 0, z = 2.
        for (int i = 0; i < Unseen; i++)
            crowd.Children.Add(new SceneObject("Unseen") { Transform = { LocalPosition = new(i % 100 - 50, 0, i / 100) },
                Components = { new WaveJumper() } });
        yield return crowd;
    }

    static SceneObject Pitch()
    {
        var pitch = new SceneObject("Pitch");
        var grass = new[] { new Material("Lit") { Color = "#5FAE4B" }, new Material("Lit") { Color = "#68B953" } };
        for (int strip = 0; strip < 40; strip++)
            pitch.Children.Add(Strip(new((strip - 19.5f) * 5, 0, 0), new(5, 1, 300), grass[strip % 2]));
        // Lies 0.01 above the grass, as surfaces at the same height would flicker.
        pitch.Children.Add(Strip(new(0, 0.01f, 6), new(200, 1, 0.25f), new("Lit") { Color = "#F4F7F0" }));
        return pitch;

        static SceneObject Strip(Vector3 place, Vector3 size, Material material) => new("Strip")
        {
            Transform = { LocalPosition = place, LocalScale = size },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = material } },
        };
    }

    /// <summary>
    /// Joins all parts into one mesh with the colours inside, so a figure needs only one material.
    /// The arms are turned by 2.7 radians, about 155 degrees, before they are moved to the
    /// shoulders, and so point up.
    /// </summary>
    internal static Mesh Figure(Color skin, Color shirt, Random random)
    {
        float height = 0.9f + random.NextSingle() * 0.25f;
        var (trousers, hair) = (Color.Lerp("#2B3A55", "#4A3B30", random.NextSingle()),
            Color.Lerp("#2A1D14", "#C98F3C", random.NextSingle()));
        var body = Shapes.SoftBox(new(0.55f, 0.6f, 0.32f), 0.05f);
        var limb = Shapes.Box(new(0.16f, 0.55f, 0.18f));
        var head = Shapes.SoftBox(new(0.42f, 0.42f, 0.4f), 0.06f);
        var eye = Shapes.Box(new(0.06f, 0.1f, 0.02f));
        // Multiplied last, so it scales the parts' positions along with their sizes and the body
        // stays in one piece at any height.
        var stretch = Matrix4x4.CreateScale(1, height, 1);
        return Shapes.Join(
            (limb, Matrix4x4.CreateTranslation(-0.14f, 0.27f, 0) * stretch, trousers),
            (limb, Matrix4x4.CreateTranslation(0.14f, 0.27f, 0) * stretch, trousers),
            (body, Matrix4x4.CreateTranslation(0, 0.84f, 0) * stretch, shirt),
            (limb, Matrix4x4.CreateRotationZ(2.7f) * Matrix4x4.CreateTranslation(0.42f, 1.2f, 0) * stretch, skin),
            (limb, Matrix4x4.CreateRotationZ(-2.7f) * Matrix4x4.CreateTranslation(-0.42f, 1.2f, 0) * stretch, skin),
            (head, Matrix4x4.CreateTranslation(0, 1.36f, 0) * stretch, skin),
            (eye, Matrix4x4.CreateTranslation(-0.09f, 1.38f, 0.2f) * stretch, "#20242C"),
            (eye, Matrix4x4.CreateTranslation(0.09f, 1.38f, 0.2f) * stretch, "#20242C"),
            (Shapes.Box(new(0.46f, 0.14f, 0.44f)), Matrix4x4.CreateTranslation(0, 1.58f, -0.02f) * stretch, hair));
    }
}
