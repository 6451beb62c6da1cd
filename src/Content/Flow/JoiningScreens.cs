/*
 * Builds the covers that hide the world while a player joins it and after a session has ended.
 * Joining and Parting share one layout: Curtain fills the background, and Title stacks the given
 * elements below the logo and the name. Both create their labels and controls first, because the
 * same objects go into the layout and to the component that works with them, JoiningScreen or
 * DisconnectScreen. LoginScreens reuses Curtain and Title.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Session;

namespace Pavuro.Content;

/// <summary>The screens before joining a world and after leaving it.</summary>
static class JoiningScreens
{
    /// <summary>
    /// Half of this is the corner radius of the track and of the bar inside it, 6 for a height of
    /// 12, so both have round ends.
    /// </summary>
    const float BarHeight = 12;

    /// <summary>Covers everything until the player has joined the world.</summary>
    internal static SceneObject Joining()
    {
        var bar = new Picture("Done") { Anchor = Anchor.Fill, Color = Look.Accent, Radius = BarHeight / 2, KeepAspect = false };
        var message = new Label("Message") { Text = "", Look = TextLook.Body };
        var cube = Pieces.Icon("cube", Look.Text, 44);
        // The group has to be the same instance in the overlay's components and in JoiningScreen,
        // or the latter would act on a group that belongs to no screen.
        var (status, group) = (new Label("Status") { Text = "", Plain = true, Look = TextLook.Caption }, new CanvasGroup());
        return new Overlay("Joining")
        {
            Order = 100,
            Components = { group, new JoiningScreen { Bar = bar.Rect, Message = message, Status = status, Group = group },
                new JoinStatusInfo() },
            Children =
            {
                Curtain(), Title(
                    new Picture("Way") { Size = new(560, BarHeight), Color = Look.Inset, Radius = BarHeight / 2, KeepAspect = false,
                        Children = { bar } },
                    message, status, new Box("Turning") { Size = new(64), Components = { new LoadingCube { Cube = cube } },
                        Children = { cube } }),
            },
        };
    }

    /// <summary>Explains why a session has ended, and offers to reconnect or quit.</summary>
    internal static SceneObject Parting()
    {
        var message = new Label("Message") { Text = "", Look = TextLook.Header, Align = Align.Center, MaxWidth = 1100 };
        var back = Buttons.Accent("Try again").Calls<DisconnectScreen>(screen => screen.TryAgain());
        var quit = Buttons.Normal("Quit").Calls<DisconnectScreen>(screen => screen.Quit());
        return new Overlay("Parting")
        {
            Components = { new DisconnectScreen { Message = message, ReturnButton = back, QuitButton = quit } },
            Children =
            {
                Curtain(), Title(message, new Row("Answers")
                {
                    Spacing = Look.Normal,
                    Children = { back, quit },
                }),
            },
        };
    }

    /// <summary>Covers everything.</summary>
    internal static Picture Curtain()
    {
        // Receives the pointer so that clicks beside the buttons end here and don't reach what is
        // behind.
        var background = new Picture("Background")
        {
            Anchor = Anchor.Fill, Color = Color.White, ReceivesPointer = true, KeepAspect = false,
        };
        background.Add(new VerticalGradient { Top = "#2A4A78", Bottom = "#111B2B" });
        return background;
    }

    /// <summary>
    /// Keeps the order of the arguments: the four elements from Joining become children three to
    /// six, after the logo and the name.
    /// </summary>
    internal static Column Title(params ReadOnlySpan<SceneObject> below)
    {
        var middle = new Column("Middle")
        {
            Anchor = Anchor.Center, Spacing = Look.Large, Align = Align.Center,
            Children =
            {
                new Picture("Logo") { Sprite = Assets.Texture("interface/logo"), Size = new(192) },
                new Label("Name") { Text = "Pavuro", Look = TextLook.Title, TextSize = 64 },
            },
        };
        foreach (var thing in below)
            middle.Children.Add(thing);
        return middle;
    }
}
