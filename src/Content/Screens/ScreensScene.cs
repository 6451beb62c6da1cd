/*
 * Builds the scene that shows the samples of all modules in turn. Build yields the surroundings,
 * styles, templates and materials first and the screens last. On the screens, FakeSession sets up
 * a game with four players in OnCreate and ends it in OnDestroy, while ScreenShow runs through the
 * samples and relies on that game.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>All windows and notifications, one after the other, with players whose names are hard to display.</summary>
static class ScreensScene
{
    /// <summary>
    /// An iterator: each object is created only when the caller asks for the next one, so the order
    /// of the yields is also the order of creation.
    /// </summary>
    internal static IEnumerable<SceneObject> Build()
    {
        yield return Daylight.Create(48);
        yield return new SceneObject("Lawn")
        {
            Transform = { LocalPosition = new(0, -0.5f, 0), LocalScale = new(500, 1, 500) },
            Components = { new MeshFilter { Mesh = Shapes.Cube }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#7DBE5C" } } },
        };
        yield return new SceneObject("Camera") { Transform = { LocalPosition = new(0, 4, 0) }, Components = { new Camera() } };
        yield return StyleTables.Create();
        yield return GameTemplates.Pool();
        yield return new SceneObject(
            "Materials") { Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") } } };
        var areas = ModuleContents.Create();
        var caption = new Label("Caption") { Anchor = Anchor.TopLeft, Position = new(Look.Large, -Look.Large), Text = "", Plain = true,
            Look = TextLook.Caption, Color = Look.Text };
        var screens = new ModeScreens("Screens") { Controller = new TrialModeController() };
        screens.Bottom.Add(caption);
        // ScreenShow reads QBGameControllerBase.Game in every Update, and samples use its players,
        // so the screens need this component.
        screens.Add(new FakeSession());
        var show = new ScreenShow { Caption = caption };
        screens.Add(show);
        var root = screens.Fill(areas);
        // Collected after Fill, because modules add their notices, and with them more samples, to
        // screens.Notices in FillScreens.
        show.Samples = [.. areas.SelectMany(static area => area.Samples), .. screens.Notices.Samples];
        yield return root;
    }

    /// <summary>For samples that belong to no mode.</summary>
    sealed class TrialModeController : ModeControllerBase;

    /// <summary>A session with players, but without a server.</summary>
    sealed class FakeSession : Component
    {
        /// <summary>
        /// The index is the player's number, which samples use as the actor. The names test length,
        /// umlauts, right-to-left script and markup that must not take effect.
        /// </summary>
        static readonly string[] names = ["You", "Bartholomäus Wolkenschaufler der Dritte", "יוסי הבנאי", "<b>Max</b> & <color=#FF0000>Co"];

        protected override void OnCreate()
        {
            QBInputWrapper.SetInputMap(new DesktopPlayMode());
            var game = QBGameControllerBase.GameOrNull = new(new(), new());
            // Otherwise the clock would stand still.
            ServerTime.Reset();
            game.QBPlayerContainer.SetLocalPlayer(0);
            for (int i = 0; i < names.Length; i++)
            {
                var profile = new UserProfileData { UserName = names[i] };
                // Player 0 has to be the local one, to match SetLocalPlayer(0) above.
                game.QBPlayerContainer.Add(i == 0 ? new QBLocalPlayerRegistered(0, 1, "", 0, profile)
                    : new QBPlayer(i, i + 1, "", BuildTarget.StandAlone, profile, isReady: false));
                // With four names, i % 4 puts one player into each team value from 0 to 3. A fifth
                // would join the first team again.
                game.QBPlayerContainer.UpdateTeam(i, (QBTeam)(i % 4));
                game.QBPlayerContainer.SetPlayerReady(i);
            }
            for (int team = 0; team < 4; team++)
                game.TeamManager.OnAddSpawnPoint(team, (QBTeam)team);
            game.WinningConditionManager.CreateWinnerCondition(place => new KillLimit(place, 10));
        }

        protected override void OnDestroy() => SessionState.End();
    }
}
