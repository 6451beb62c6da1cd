/*
 * Builds a small scene for looking at themes: a repository and spawner for the theme itself, a
 * ground plate, a face for the sun and a flying camera. Build yields the objects one after the
 * other, so the face exists before the camera's SunPlane refers to it. SunFinder then connects
 * that plane with the light of the current theme.
 */
using Pavuro.Client.Themes;

namespace Pavuro.Content;

/// <summary>A theme without a world: its sun has a face, and the hills never get closer.</summary>
static class SkiesScene
{
    const int Hills = 40;
    const float Distance = 140;

    internal static IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Themes") { Components = { new ThemeRepository { Templates = ThemeTemplates.Create() },
            new ThemeSpawner() } };
        yield return new SceneObject("Ground")
        {
            Transform = { LocalScale = new(600, 1, 600) },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#C9B45C" } } },
        };
        var face = Face();
        yield return face;
        // The hills become children of the camera below and travel with it, which keeps their
        // distance constant.
        var hills = MeshBuilder.Object("Hills", [.. Enumerable.Range(0, Hills).Select(Hill)]);
        hills.Add(new Horizon());
        yield return new SceneObject("Camera")
        {
            Transform = { LocalPosition = new(0, 3, 0) },
            Components =
            {
                new Camera { Far = 500 }, new AudioListener(), new FlyingCamera { Places = [(new(0, 3, 0), -20, 180)] },
                new SunPlane { Plane = face }, new SunFinder(),
            },
            Children = { hills },
        };
    }

    static Part Hill(int number)
    {
        // Number 0 lies at +Z and number 10 at +X. The sizes run 9, 16, 13, 10, 17 and so on
        // within 9 to 18, repeating after ten hills.
        var (sin, cos) = MathF.SinCos(number * MathF.Tau / Hills);
        return Form.Ball(number % 3 == 0 ? "#8E9A4A" : "#A39A4E", 9 + number * 7 % 10).At(sin * Distance, -7, cos * Distance);
    }

    static SceneObject Face()
    {
        var face = MeshBuilder.Object("Face",
            Form.Ball(Paint.Ink, 0.3f).At(-0.7f, 0, -0.5f),
            Form.Ball(Paint.Ink, 0.3f).At(0.7f, 0, -0.5f),
            Form.Box(Paint.Ink, 1.2f, 0.1f, 0.2f).At(0, 0, 0.7f));
        // Flattens the balls to discs; the face lies in the XZ plane.
        face.Transform.LocalScale = new(1, 0.1f, 1);
        return face;
    }

    /// <summary>Finds the sun that the theme creates.</summary>
    sealed class SunFinder : Component
    {
        /// <summary>
        /// Asks again in each frame, because the theme appears later than this component and can be
        /// replaced. Without a theme the light is null.
        /// </summary>
        protected override void Update() =>
            Get<SunPlane>()!.MainLight = Scenes.FindFirst<Theme>()?.Skybox.Sun.Place.Object.Get<Light>();
    }
}
