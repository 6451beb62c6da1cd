/*
 * Checks in a running game that themes, sky cubes and gravity cubes change the surroundings as
 * configured and that the earlier state returns once they are gone. The constructor joins a game,
 * then a test adds world objects, lets frames pass and reads static state such as Atmosphere,
 * WorldDay or QBPhysics. Themes come from AddTheme, while cubes are added directly with ids
 * counted from First. Other tests use ThemeRepository without a world object, to check which
 * settings a theme contains and offers.
 */
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Themes;

public sealed class SkyTest : IDisposable
{
    /// <summary>
    /// Cubes use First to First + 4 and themes start at First + 10, so both can exist in one test
    /// without sharing an id.
    /// </summary>
    const int First = RunningGame.FreeIds;

    readonly RunningGame run = new();
    readonly QBWorldObjectClientManagerNetwork registry;

    public SkyTest()
    {
        run.Join();
        run.Frames(2);
        registry = QBGameControllerBase.WOCM;
    }

    /// <summary>
    /// Takes the values as they are now. Tuples compare by value, so a Look stored earlier shows
    /// whether anything has changed since. Top is null while there is no sky material.
    /// </summary>
    static (Color Fog, float Density, Color Ambient, Color? Top) Look =>
        (Atmosphere.FogColor, Atmosphere.FogDensity, Atmosphere.Ambient, Atmosphere.Sky.OrNull()?.GetColor("_TopColor"));

    public void Dispose() => run.Dispose();

    [Fact]
    public void Theme_PreviewedAndRemoved_RestoresPreviousSky()
    {
        var before = Look;
        var theme = AddTheme("Animals", []);
        run.Frames(2);
        Assert.NotEqual(before, Look);

        var preview = ThemeRepository.Instance!.Create("Candy", []);
        ThemeRepository.BeginPreview(preview);
        run.Frames(2);
        var previewed = Look;
        // The hidden theme has no effect, even if its settings change.
        theme.PartialUpdateWOData(new() { ["settings"] = new DataDictionary { ["fogDensity"] = 0.05f } });
        run.Frames(2);
        // The new density of 0.05 must not show through the preview.
        Assert.Equal(previewed.Density, Atmosphere.FogDensity);
        ThemeRepository.EndPreview(preview);
        run.Frames(2);
        // The change made while the theme was hidden isn't lost: it shows as soon as the preview
        // ends.
        Assert.Equal(0.05f, Atmosphere.FogDensity, 1e-5f);

        registry.DestroyWO(theme.Id);
        run.Frames(2);
        Assert.Equal(before, Look);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ThemeDay_DaySettingsChange_StartsAgain()
    {
        var theme = AddTheme("Animals", []);
        // A day has 100 hours here. It starts at 30 and lasts 600 seconds, so the 60 seconds below
        // add 10 hours and lead to 40.
        AssertHour(30);
        // Joining clients compute the same day from the server's clock.
        LetPass(seconds: 60);
        AssertHour(40);
        // Fog has nothing to do with the day, so the clock goes on at 40 instead of returning to
        // 30.
        theme.PartialUpdateWOData(Settings("fogDensity", 0.02f));
        AssertHour(40);
        theme.PartialUpdateWOData(Settings("gameStartTime", 70f));
        AssertHour(70);

        // The owner's client has the new settings before the server sends them.
        LetPass(seconds: 60);
        theme.Theme.Set("cycleLength", 1200f);
        theme.CommitSettings();
        // Without a new start, the clock would be at 80 or, with the longer day, at 75.
        AssertHour(70);
        LetPass(seconds: 60);
        // The server now confirms a value that the client already has, which must not start the
        // day again. 60 of 1200 seconds are 5 hours, so the clock shows 75, while a restart would
        // give 70.
        theme.PartialUpdateWOData(Settings("cycleLength", 1200f));
        AssertHour(75);

        // If a theme was added while the player was joining, its data contains the start of the day.
        registry.DestroyWO(theme.Id);
        // 120 of 600 seconds are 20 hours, which are added to the start at 30.
        theme = AddTheme("Animals", [], 1, dayStart: ServerTime.Milliseconds - 120_000);
        AssertHour(50);

        // Nothing waits here: the start of the day is moved to that many seconds before now. Two
        // calls in a row therefore don't add up.
        static void LetPass(int seconds) => WorldDay.Present.Join(ServerTime.Milliseconds - seconds * 1000, 0);

        // Reads the variable and not a fixed theme, so it follows the second theme assigned above.
        // The upper limit leaves 2 hours, which are 12 seconds of a 600-second day, for the time
        // the test itself takes.
        void AssertHour(float hour) => Assert.InRange(theme.Theme.Cycle.TimeOfDay, hour - 0.1f, hour + 2);

        static DataDictionary Settings(string key, float value) => new() { ["settings"] = new DataDictionary { [key] = value } };
    }

    [Fact]
    public void ThemeSettings_Invalid_KeepDefaults()
    {
        // The values are wrong in different ways: too small, an integer, an incomplete color, an
        // index that is too high and not a number.
        var theme = AddTheme("Animals",
            new() { ["cycleLength"] = 0f, ["sunSize"] = 2, ["starsTint"] = new DataDictionary { ["Red"] = 1f },
                ["colorPresetIndex"] = 99, ["exposure"] = float.NaN }).Theme;
        // Days that are too short get the minimum length.
        Assert.Equal((60, 4, 1, 1), (theme.Cycle.CycleLength, theme.Skybox.Sun.Size, theme.Cycle.ColorPreset, theme.Skybox.Exposure));
        // Unknown themes look like the first one.
        Assert.Equal("Normal", AddTheme("Volcano", [], 2).Theme.Identifier);
        // A single error also means that the invalid settings of the first theme were replaced
        // without reporting one.
        Assert.Contains("Volcano", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void ThemeSettings_AnyThemeWithOrWithoutDay_AreAcceptedByServer()
    {
        foreach (var template in ThemeRepository.Instance!.Templates)
        {
            var theme = ThemeRepository.Instance.Create(template.Identifier, []);
            foreach (bool moves in (bool[])[true, false])
            {
                // The switch changes which settings the theme contains, so both sets must pass the
                // server's check.
                theme.Set("useDayNightCycle", moves);
                Assert.True(ThemeSettings.Allow(theme.Settings), $"{template.Identifier}, moving: {moves}");
            }
        }
    }

    [Fact]
    public void ThemeSettings_DayCycleSwitched_OnlyRelevantOnesAreOffered()
    {
        var settings = new DataDictionary();
        var theme = ThemeRepository.Instance!.Create("Animals", settings);
        int changes = 0;
        theme.GroupsChanged += () => changes++;
        // Create fills the dictionary it is given, which was empty before. While the sky moves, it
        // has a start time but no fixed top color.
        Assert.Equal((true, false, true), (settings.ContainsKey("gameStartTime"), settings.ContainsKey("topColor"), theme.HasClock));

        theme.Set("useServerTime", true);
        Assert.DoesNotContain(theme.ActiveAttributes, attribute => attribute.Key is "gameStartTime" or "topColor");
        theme.Set("useDayNightCycle", false);
        // Both switches so far have raised the event once. The fixed colors are added to the same
        // dictionary when the cycle is turned off.
        Assert.Equal((2, true, false), (changes, settings.ContainsKey("topColor"), theme.HasClock));
        Assert.Contains(theme.ActiveAttributes, attribute => attribute.Key == "sunHeight");
        theme.Set("useFog", false);
        Assert.DoesNotContain(theme.ActiveAttributes, attribute => attribute.Key == "fogDensity");
    }

    /// <summary>Everywhere in the world, the sky and its clock showed the time of Eastern Europe.</summary>
    [Fact]
    public void ThemeDay_RealTime_IsLocalTimeOfServer()
    {
        var theme = AddTheme("Animals", new() { ["useServerTime"] = true });
        var now = DateTime.Now;
        // The time of day is a share of the day times 100, so noon is 50.
        float difference = MathF.Abs(theme.Theme.Cycle.TimeOfDay - (float)(now.TimeOfDay.TotalDays * 100));
        // Around midnight the two clocks can be on different sides of the wrap: 99.9 and 0.1
        // differ by 99.8 but are almost the same time.
        Assert.True(difference is < 0.5f or > 99.5f, $"{theme.Theme.Cycle.TimeOfDay} at {now}");
    }

    [Fact]
    public void Lava_AnyWorld_IsAnimated()
    {
        run.Frames(20);
        Assert.NotEqual(default, QBGameControllerBase.MaterialLoader!.CubeModelMaterial.GetTextureOffset("_NoiseATex"));
    }

    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(0.6f, 0.1f, 0.4f)]
    [InlineData(0, 0, 0)]
    public void Sky_ColorOfCube_IsAppliedWithMinimumLight(float red, float green, float blue)
    {
        run.Add<QBSkybox>(First, WorldObjectType.Skybox,
            data: new() { ["color"] = new[] { red, green, blue }, ["sunAngle"] = 80f, ["fogDensity"] = 0.007f }).Initialize();
        run.Frames(800);
        foreach (string place in (string[])["_TopColor", "_BottomColor"])
        {
            var (r, g, b, _) = Atmosphere.Sky!.GetColor(place);
            // The tolerance leaves room for the minimum light: black may end up brighter by a
            // tenth per channel.
            Assert.True(new[] { r - red, g - green, b - blue }.All(difference => Math.Abs(difference) < 0.101f), $"{place}: {r} {g} {b}");
        }
        // Otherwise the horizon would be visible as a line.
        Assert.Equal(Atmosphere.Sky!.GetColor("_BottomColor"), Atmosphere.FogColor);
        // Even a black sky must leave enough ambient light to see the world.
        Assert.InRange(Atmosphere.Ambient.G, 0.2f, 1.3f);
    }

    [Fact]
    public void SkyAndGravityCubes_AddedAndRemoved_ChangeAndRestoreWorld()
    {
        var before = Look;
        run.Add<QBSkybox>(First, WorldObjectType.Skybox,
            data: new() { ["color"] = new[] { 0.1f, 0.1f, 0.2f }, ["sunAngle"] = 20f, ["fogDensity"] = 0.03f }).Initialize();
        var second = run.Add<QBSkybox>(First + 1, WorldObjectType.Skybox,
            data: new() { ["color"] = new[] { 0.3f, 0.1f, 0.2f }, ["sunAngle"] = 40f, ["fogDensity"] = 0.01f });
        second.Initialize();
        // It changes gradually.
        run.Frames(10);
        Assert.InRange(Atmosphere.FogDensity, 0.002f, 0.003f);
        run.Frames(800);
        Assert.InRange(Atmosphere.FogDensity, 0.006f, 0.01f);
        // With two cubes the sun stands at the mean of their angles, (20 + 40) / 2 = 30.
        Assert.Equal(30, QBGameControllerBase.SkyboxManager!.Sun.Transform.LocalAngles.X, 1e-3f);

        var theme = AddTheme("Candy", [], 3);
        // While a theme exists, the cubes have no effect to configure, so they can be selected but
        // lose their settings. They get them back when the theme is removed.
        Assert.Equal(InteractionFlags.Selectable, second.InteractionFlags);
        registry.DestroyWO(theme.Id);
        Assert.True(second.HasInteractionFlag(InteractionFlags.HasSettings));
        registry.DestroyWO(First);
        registry.DestroyWO(First + 1);
        run.Frames(800);
        // The comparison is exact, so the gradual change has to arrive at the earlier values and
        // not just come near them.
        Assert.Equal(before, Look);

        var gravity = run.Add<QBGravityCube>(First + 4, WorldObjectType.GravityCube, data: new() { ["gravity"] = 10f });
        gravity.Initialize();
        // Unlike the sky, gravity changes at once, without any frames in between.
        Assert.Equal(10, QBPhysics.Gravity);
        registry.DestroyWO(gravity.Id);
        Assert.Equal(30, QBPhysics.Gravity);
    }

    /// <summary>
    /// Themes that exist at the same time need different numbers, because the number becomes part
    /// of the id. A start of the day is stored before Initialize, so the theme finds it there as it
    /// would after joining.
    /// </summary>
    ThemeWorldObject AddTheme(string identifier, DataDictionary settings, int number = 0, int? dayStart = null)
    {
        var theme = run.Add<ThemeWorldObject>(First + 10 + number, WorldObjectType.Theme,
            data: new() { ["identifier"] = identifier, ["settings"] = settings });
        if (dayStart is { } start)
            theme.RunTimeData["dayStart"] = start;
        theme.Initialize();
        return theme;
    }
}
