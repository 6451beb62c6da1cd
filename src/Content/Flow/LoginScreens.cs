using Pavuro.Client.Flow;

namespace Pavuro.Content;

/// <summary>What developers see in place of the way in, and visitors of an exhibition.</summary>
static class LoginScreens
{
    const float Width = 560;

    internal static IEnumerable<SceneObject> Login()
    {
        var (server, profile, world) = (Field(FieldContent.Anything), Field(FieldContent.Integer), Field(FieldContent.Integer));
        var cache = new CheckBox("Cache") { Text = "Fetch all files anew" };
        var play = Buttons.Accent("Play").Calls<GUILoginHandler>(login => login.Play());
        (play.Height, play.FlexibleWidth, play.Icon) = (72, 1, Assets.Texture("icons/play"));
        yield return StyleTables.Create();
        yield return new Overlay("Login")
        {
            Components = { new GUILoginHandler { Server = server, Profile = profile, World = world, DisableCache = cache } },
            Children =
            {
                JoiningScreens.Curtain(),
                new Panel("Session")
                {
                    Anchor = Anchor.Centre, Width = Width, Look = PanelLook.Dialog, Spacing = Look.Medium, Align = Align.TopLeft,
                    Padding = Look.Large,
                    Children =
                    {
                        new Label("Header") { Text = "For developers", Look = TextLook.Title },
                        Named("Server", server), Named("Account (-1: guest)", profile), Named("World", world), cache, play,
                    },
                },
            },
        };
    }

    internal static IEnumerable<SceneObject> Exhibit()
    {
        var play = Buttons.Accent("Play").Calls<ExhibitLogin>(login => login.Play());
        (play.Height, play.MinWidth, play.Icon) = (88, 320, Assets.Texture("icons/play"));
        yield return StyleTables.Create();
        yield return new Overlay("Exhibit") { Components = { new ExhibitLogin() },
            Children = { JoiningScreens.Curtain(), JoiningScreens.Title(play) } };
    }

    static TextField Field(FieldContent content) => new("Field") { Content = content, CharacterLimit = 60, FlexibleWidth = 1 };

    static Column Named(string name, TextField field) => new(name)
    {
        FlexibleWidth = 1, Spacing = Look.Tiny, Align = Align.TopLeft,
        Children = { new Label("Name") { Text = name, Look = TextLook.Caption }, field },
    };
}
