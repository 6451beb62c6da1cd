/*
 * Creates the themes as complete object trees. Create lists them and calls New for each, which
 * makes a sun and a moon with Body, gives them to a skybox, gives the skybox to a day cycle, and
 * puts all of it on one object below the theme. Because sun and moon are children of that object,
 * copying it brings the whole theme along. What differs between themes travels in the dictionary
 * of settings, apart from the hour, a standing moon and the clouds.
 */
using Pavuro.Client.Themes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The themes for worlds, in the order of the shop. Each only lists what differs from <see cref="ThemeSettings"/>.</summary>
public static class ThemeTemplates
{
    public static Theme[] Create()
    {
        // One array serves all themes, so changing an entry at run time would change it for each
        // of them.
        var colors = SkyPresets.Create();
        // The values carry their types, so keep the suffixes: 42 / 90f is about 0.47, but 42 / 90
        // would be the integer 0. Normal has to stay first for the sample in ThemeScreensContent,
        // which takes the first theme.
        return
        [
            New("Normal", TM.N_("Fair Weather"), TM.N_("A clear afternoon that lasts as long as you like."), 50, new()
            {
                // The light that worlds are designed for.
                ["useDayNightCycle"] = false, ["sunHeight"] = 42 / 90f, ["sunAxis"] = 52f,
            }),
            New("Animals", TM.N_("Savanna"), TM.N_("Golden dust under a huge sun: a land for animals."), 76, new()
            {
                ["colorPresetIndex"] = 1, ["gameStartTime"] = 30f, ["sunAltitude"] = 60f, ["sunSize"] = 4f, ["fogDensity"] = 0.01f,
                ["cloudsHeight"] = -0.12f, ["cloudsRotationSpeed"] = 0.5f,
            }),
            New("Candy", TM.N_("Cotton Candy"), TM.N_("Pink clouds that you want to jump on."), 50, new()
            {
                ["colorPresetIndex"] = 2, ["gameStartTime"] = 30f, ["sunSize"] = 2f, ["moonSize"] = 2f, ["fogDensity"] = 0.005f,
                ["cloudsRotationSpeed"] = 2f,
            }, clouds: "Skies/cotton"),
            New("Winter", TM.N_("Northern Lights"), TM.N_("A low sun, long shadows, and nights that glow green."), 96, new()
            {
                ["colorPresetIndex"] = 3, ["gameStartTime"] = 60f, ["sunAltitude"] = 20f, ["moonAltitude"] = 30f, ["sunSize"] = 1.5f,
                ["fogDensity"] = 0.011f,
                ["starsExtinction"] = 4f,
            }),
            New("Haunted", TM.N_("Witching Hour"), TM.N_("Mist, and a moon that is much too large."), 92, new()
            {
                ["colorPresetIndex"] = 4, ["gameStartTime"] = 88f, ["sunAltitude"] = 35f, ["moonAltitude"] = 35f, ["moonSize"] = 6f,
                ["fogDensity"] = 0.013f,
                ["cloudsOffset"] = 0.6f, ["cloudsRotationSpeed"] = 0.5f, ["sunFlareBrightness"] = 0.1f,
            }),
            New("Space", TM.N_("Far Moon"), TM.N_("A planet hangs over you day and night, among stars that never fade."), 76, new()
            {
                ["colorPresetIndex"] = 5, ["gameStartTime"] = 30f, ["sunAltitude"] = 55f, ["moonAltitude"] = 25f, ["moonLongitude"] = 330f,
                ["moonSize"] = 16f,
                ["fogDensity"] = 0.005f, ["cloudsHeight"] = -0.5f, ["starsExtinction"] = 4f, ["starsTwinklingSpeed"] = 0f,
            }, moonStands: true),
        ];

        Theme New(string identifier, string name, string description, float hour, DataDictionary own, bool moonStands = false,
            string? clouds = null)
        {
            // Each theme gets its own bodies, because an object can have only one parent.
            var (sun, moon) = (Body("Sun"), Body("Moon"));
            var skybox = new ThemeSkybox { SkyMaterial = Daylight.Sky(), Sun = sun, Moon = moon };
            var cycle = new DayNightCycle { Skybox = skybox, ColorPresets = colors };
            // Start and end are equal, so the moon stays at 60 instead of crossing the sky. The
            // rest of its orbit is kept.
            if (moonStands)
                cycle.MoonOrbit = cycle.MoonOrbit with { Start = 60, End = 60 };
            var theme = new Theme { Identifier = identifier, DisplayName = name, Description = description, StillHour = hour, Own = own,
                Skybox = skybox, Cycle = cycle };
            var whole = new SceneObject(identifier) { Components = { theme, cycle, skybox }, Children = { sun.Object, moon.Object } };
            // Only Candy names clouds of its own; without a name the sky material keeps the
            // texture it came with.
            if (clouds != null)
                whole.Add(new StreamedTextureToThemeSkybox { Url = clouds, ShaderPropertyName = "_Clouds" });
            return theme;
        }
    }

    /// <summary>
    /// The body has two lights on separate children, so the direction of the light and the visible
    /// place can differ. The one in Light shines; the one in Place has intensity 0 and only carries
    /// the flare.
    /// </summary>
    static CelestialBody Body(string name)
    {
        var light = new Light { Kind = LightKind.Directional };
        // The flare is at the visible position of the sun or moon. It needs a light from there, even one without brightness.
        var flare = new LensFlare
        {
            Flare = new(Assets.Texture("effects/glow"), new(0, 0.5f, "#FFFFFF60"), new(0.6f, 0.06f, "#80C0FF30"),
                new(1.3f, 0.12f, "#FFB06030"), new(1.7f, 0.05f, "#A0FFB030")),
        };
        var body = new CelestialBody { Light = light, Flare = flare };
        // The tree is reachable through body.Object, which New uses to attach it to the theme, so
        // no variable is needed.
        _ = new SceneObject(name)
        {
            Components = { body },
            Children =
            {
                new SceneObject("Light") { Components = { light } },
                new SceneObject("Place") { Components = { new Light { Kind = LightKind.Directional, Intensity = 0 }, flare } },
            },
        };
        return body;
    }
}
