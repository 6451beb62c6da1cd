/*
 * Covers small independent helpers: a dictionary that reports changes, a random interval, a code
 * generator for enums, a log file, fading, a fog selector, a team menu and a particle effect. The
 * tests share no state beyond what the fixture provides, such as the collected Errors. Those with
 * scene objects build a template, copy it and run Loop.Frame so that the components act. The
 * nested Menu and Fading components only record what the tested components tell them.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

/// <summary>Small tools without a module of their own.</summary>
public sealed class ToolsTest : FoundationFixture
{
    [Fact]
    public void DictionaryWithChangeEvent_ContentChanges_RaisesEvent()
    {
        var dictionary = new DictionaryWithChangeEvent<string, string>();
        int changes = 0;
        // A wrong sender adds 100, so the final count checks the argument as well as the number of
        // events.
        dictionary.OnDictionaryChange += told => changes += ReferenceEquals(told, dictionary) ? 1 : 100;

        dictionary.Add("a", "1");
        Assert.Throws<ArgumentException>(() => dictionary.Add("a", "2"));
        // Raises the event although the value stays the same.
        dictionary["a"] = "1";
        Assert.False(dictionary.Remove("b"));
        Assert.DoesNotContain(new KeyValuePair<string, string>("a", "other"), dictionary);
        // Removing a pair looks only at the key, unlike the search above, which compares the value
        // too.
        Assert.True(dictionary.Remove(new KeyValuePair<string, string>("a", "other")));
        dictionary.Clear();

        // The four events come from the add, the assignment, the successful removal and Clear,
        // which reports even though the dictionary is already empty. The duplicate add and the
        // failed removal raise none.
        Assert.Equal(4, changes);
    }

    [Fact]
    public void RandomInterval_FirstPeriod_IsDelayedRandomly()
    {
        var interval = new IntervalWithRandomSeed(1);
        var due = new List<int>();
        for (int i = 1; i <= 35; i++)
        {
            Loop.Frame(0.1f);
            if (interval.Update())
                due.Add(i);
        }
        // In 3.5 seconds an interval of one second is due three times if the random delay is short
        // and twice if it is long.
        Assert.InRange(due.Count, 2, 3);
        Assert.True(due[0] > 9);
        // One second is ten frames of 0.1, and one frame either way allows for rounding of the
        // summed times.
        Assert.InRange(due[1] - due[0], 9, 11);
    }

    [Fact]
    public void EnumTableGenerator_AnyEnum_CreatesCode()
    {
        // The callback throws for Rain to show that the generator logs the error and falls back to
        // the name itself. The quotes around Sun must come out escaped.
        string table = LSEnumGenerator.Generate<Weather>(name =>
            name == "Rain" ? throw new InvalidOperationException("no words") : $"\"{name}\"!");
        Assert.Equal("""
            static readonly Dictionary<Weather, string> weathers = new()
            {
                [Weather.Sun] = TM.N_("\"Sun\"!"),
                [Weather.Rain] = TM.N_("Rain"),
            };

            """, table);
        Assert.Contains("no words", Assert.Single(Errors));
    }

    [Fact]
    public void LogFileAppender_LineLogged_WritesToFile()
    {
        string log = Path.Combine(Folders.Settings, "wanted.log");
        // The appender has to be disposed before the file is read.
        using (var appender = new LogFileAppender(log))
            appender.Log("Wanted", "again");
        Assert.Equal(["Wanted: again"], File.ReadAllLines(log));
    }

    [Fact]
    public void FadeableObject_BelowFadeParent_AddsItsMaterials()
    {
        var held = new SceneObject("Held")
            { Components = { new MeshRenderer { SharedMaterial = new(Shader.Find("Lit")) }, new FadeableObject() } };
        var whole = new SceneObject("Whole") { Components = { new Fading() }, Children = { held } }.Copy();
        Loop.Frame(0);
        var materials = whole.Get<Fading>()!.Materials;
        // The material is compared with the one the renderer holds now, in the copy and not in the
        // template.
        Assert.Equal(whole.GetBelow<MeshRenderer>()!.SharedMaterial, Assert.Single(materials));
        whole.Children.Single().Destroy();
        Loop.Frame(0);
        Assert.Empty(materials);
    }

    [Fact]
    public void Fader_FactorChanges_SwitchesShaderAndAlpha()
    {
        var (solid, faded) = (Shader.Find("Lit"), Shader.Find("LitFade"));
        var lone = new SceneObject("Lone") { Components = { new MeshRenderer { SharedMaterial = new(solid) { Color = new(1, 0, 0) } },
            new Fader { FadeShader = faded } } }.Copy();
        // The order matters: the last factor comes after fading, so it shows that the solid shader
        // is restored and that alpha stops at 1.
        foreach (float factor in (float[])[0.5f, 0, 1.5f])
        {
            lone.Get<Fader>()!.Fade(factor);
            var material = lone.Get<MeshRenderer>()!.SharedMaterial!;
            Assert.Equal((factor < 1 ? faded : solid, new Color(1, 0, 0, MathF.Min(1, factor))), (material.Shader, material.Color));
        }
    }

    [Fact]
    public void FogTypeSelector_Clicked_CyclesThroughModes()
    {
        var menu = SceneObject.Create("Menu").Add(new Menu());
        var selector = SceneObject.Create("Fog", menu.Object).Add(new ThemeFogTypeSelector
        {
            Label = SceneObject.Create("Label", menu.Object).Add(new Text()),
            ModeName = SceneObject.Create("Mode", menu.Object).Add(new Text()),
        });
        // 1 is outside the range, so the selector logs an error and shows Light without reporting
        // a change to the menu.
        selector.Initialize("fog", "Fog", 1);
        Assert.Equal(("Light", null), (selector.ModeName.Value, menu.Set));
        Assert.Equal("Fog mode is outside expected range.", Assert.Single(Errors));
        // Light is 2 and Heavy is 3, so stepping down from the first mode wraps to the last, and
        // stepping up wraps back.
        selector.Decrement();
        Assert.Equal(("Heavy", 3), (selector.ModeName.Value, menu.Set));
        selector.Increment();
        Assert.Equal(("Light", 2), (selector.ModeName.Value, menu.Set));
    }

    sealed class Menu : Component, IHandleSettingChanged
    {
        /// <summary>
        /// Stays null until a change is reported, which lets a test tell silence from a value.
        /// </summary>
        public object? Set { get; private set; }

        public void OnSettingChanged(string key, object? value) => Set = value;
    }

    [Fact]
    public void TeamMenu_FourTeams_FillColumn()
    {
        var column = new Column("Teams") { Anchor = Anchor.Center, Size = new(300, 400), Spacing = 0, Components = { new TeamMenuLayoutFitter() },
            Children = { new Box("Red") { Height = 20 }, new Box("Blue") { Height = 300 } } };
        var screen = new SceneObject("Screen") { Components = { new Canvas() }, Children = { column } }.Copy();
        Loop.Frame(0.02f);
        // Each button gets 400 / 4 = 100, a quarter of the column even with two buttons, and its
        // own height of 20 or 300 is overridden.
        Assert.Equal([100, 100], screen.Find("Teams")!.Children.Select(static button => button.Rect.Height));
    }

    [Fact]
    public void FadingEffect_LastParticleDies_IsDestroyed()
    {
        var smoke = new ParticleSystem { Duration = 0.2f, Lifetime = 0.3f, Rate = 100 };
        var effect = new SceneObject("Smoke") { Components = { smoke, new FadeAndDestroyOnParticleSystemFinish { System = smoke } } }.Copy();
        // Particles appear for 0.2 seconds and live for 0.3, so the last one dies by 0.5. Nine
        // frames reach 0.45, when some are still alive, and four more reach 0.65.
        for (int i = 0; i < 9; i++)
            Loop.Frame(0.05f);
        Assert.False(effect.IsDestroyed);
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.05f);
        Assert.True(effect.IsDestroyed);
    }

    sealed class Fading : Component, IFadeParent
    {
        public List<Material> Materials { get; } = [];

        public void AddFadeMaterial(Material material) => Materials.Add(material);

        public void RemoveFadeMaterial(Material material) => Materials.Remove(material);
    }

    enum Weather
    {
        Sun, Rain,
    }
}
