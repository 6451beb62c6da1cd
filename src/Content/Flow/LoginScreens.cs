/*
 * Builds two ways into a game that need no website around them: a form in which developers choose
 * server, account and world, and a single button for an exhibition. Login creates the controls,
 * hands them to a GUILoginHandler on the overlay and arranges them in a panel; its buttons call
 * that handler. Exhibit does the same in small with KioskLogin. Both are iterators, so nothing is
 * built until the result is enumerated, and enumerating it again builds new objects.
 */
using Pavuro.Client.Session;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The login for developers, and for visitors of an exhibition.</summary>
static class LoginScreens
{
    const float Width = 560;

    internal static IEnumerable<SceneObject> Login()
    {
        // The server is free text, whereas profile and world accept whole numbers.
        var (server, profile, world) = (Field(FieldContent.Anything), Field(FieldContent.Integer), Field(FieldContent.Integer));
        var (cache, embedded) = (new CheckBox("Cache") { Text = "Fetch all files anew" },
            new CheckBox("Embedded") { Text = "Embedded in another website" });
        // Each chooser is paired with a text field twice: in the handler's properties and in
        // Named. Keep both pairings alike, or a choice would stand beside the wrong field.
        var (target, account, game) = (Choice("Server"), Choice("Account"), Choice("World"));
        account.Options = ["Account 1", "Account 2", "Account 13"];
        // These two start a fixed mode directly, unlike "Play", which leaves the details to the
        // handler. The handler also receives them as OtherModes.
        var (build, avatar) = (Buttons.Normal("Build").Calls<GUILoginHandler>(static login => login.StartGame(QBGameMode.Edit)),
            Buttons.Normal("Avatar").Calls<GUILoginHandler>(static login => login.StartGame(QBGameMode.CharacterEditor)));
        var play = Buttons.Accent("Play").Calls<GUILoginHandler>(login => login.Play());
        (play.Height, play.FlexibleWidth, play.Icon) = (72, 1, Assets.Texture("icons/play"));
        // The style tables are handed out before the overlay is built, because an iterator
        // continues only when the caller asks for the next element. The controls above already
        // exist by then.
        yield return StyleTables.Create();
        yield return new Overlay("Login")
        {
            Components = { new GUILoginHandler { Server = server, Profile = profile, World = world, DisableCache = cache,
                Embedded = embedded, ServerDropdown = target, ProfileDropdown = account, WorldDropdown = game,
                OtherModes = [build, avatar] } },
            Children =
            {
                JoiningScreens.Curtain(),
                new Panel("Session")
                {
                    Anchor = Anchor.Center, Width = Width, Look = PanelLook.Dialog, Spacing = Look.Medium, Align = Align.TopLeft,
                    Padding = Look.Large,
                    Children =
                    {
                        new Label("Header") { Text = "For developers", Look = TextLook.Title },
                        new Label("Release") { Text = "", Plain = true, Look = TextLook.Caption, Components = { new ViewReleaseName() } },
                        Named("Server", server, target), Named("Account (-1: guest)", profile, account), Named("World", world, game), cache,
                        embedded, play, build, avatar,
                    },
                },
            },
        };
    }

    internal static IEnumerable<SceneObject> Exhibit()
    {
        // Needs no reference in KioskLogin, since the button only calls it. Title places the
        // button below the logo and the name.
        var play = Buttons.Accent("Play").Calls<KioskLogin>(login => login.Play());
        (play.Height, play.MinWidth, play.Icon) = (88, 320, Assets.Texture("icons/play"));
        yield return StyleTables.Create();
        yield return new Overlay("Exhibit") { Components = { new KioskLogin() },
            Children = { JoiningScreens.Curtain(), JoiningScreens.Title(play) } };
    }

    static TextField Field(FieldContent content) => new("Field") { Content = content, CharacterLimit = 60, FlexibleWidth = 1 };

    /// <summary>Fills in the text field beside it.</summary>
    static Chooser Choice(string name) => new(name) { Width = 180 };

    /// <summary>
    /// The name labels the pair and also names the column. The field takes the remaining width
    /// beside the chooser, which stays at 180.
    /// </summary>
    static Column Named(string name, TextField field, Chooser choice) => new(name)
    {
        FlexibleWidth = 1, Spacing = Look.Tiny, Align = Align.TopLeft,
        Children = { new Label("Name") { Text = name, Look = TextLook.Caption },
            new Row("Values") { FlexibleWidth = 1, Spacing = Look.Small, Children = { field, choice } } },
    };
}
