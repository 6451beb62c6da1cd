/*
 * Supplies the theme module's pooled surroundings, its game objects and a test scene of skies.
 * FillGame puts water, sun and cube animators among the loose objects, while the theme repository
 * becomes a component of the root itself.
 */
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ThemesContent : ModuleContent
{
    internal override void FillPool(TemplatePool pool, bool touch) => SurroundingsTemplates.Fill(pool);

    internal override void FillGame(SceneObject root, List<SceneObject> others)
    {
        others.Add(WaterTemplates.Manager());
        var sun = Daylight.Create(haze: 0.002f);
        // The manager sits on the sun and takes the Light of that same object, so the sun has to
        // be created first.
        sun.Add(new SkyboxManager { Sky = Atmosphere.Sky!, Sun = sun.Get<Light>()! });
        others.Add(sun);
        root.Add(new ThemeRepository { Templates = ThemeTemplates.Create() });
        others.Add(CubeAnimators());
    }

    /// <summary>Animates lava and poison, and the cubes that bounce players.</summary>
    internal static SceneObject CubeAnimators() => new("CubeAnimators")
    {
        Components = { new LavaAnimator { Speed = 0.1f, NoiseA = Assets.Texture("noise/soft"), NoiseB = Assets.Texture("noise/cells") },
            new BouncyAnimator() },
    };

    internal override IEnumerable<TestScene> Scenes => [new("Skies", SkiesScene.Build)];
}
