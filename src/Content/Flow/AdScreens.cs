using System.Numerics;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>What is seen while an advertisement runs. Until somebody else has one, it is our own.</summary>
static class AdScreens
{
    internal static IEnumerable<Sample> Samples => [new("Advertisement", Showing, UIPushOption.InvisibleBlocker)];

    internal static void AddTo(ModeScreens screens) => screens.Add(new AdUIWithTimeout { ShowingAdPopup = Showing() });

    /// <summary>For a button that has its icon already.</summary>
    internal static AdSign Sign(PushButton button) => button.Add(new AdSign
    {
        Icon = button.Find("Icon")!.Get<Image>(), Play = button.Icon, Film = Assets.Texture("icons/film"),
    });

    /// <summary>A wall of all that can be built with, passing by.</summary>
    static TextureView Cubes()
    {
        // The lowest of the texture's eight rows isn't full.
        const float Row = 1 / 8f;
        var wall = new TextureView("Cubes") { Anchor = Anchor.Fill, Texture = Assets.Texture("atlas/materials-64") };
        var image = (RawImage)wall;
        image.Window = (new(0, Row), Vector2.One);
        wall.Add(new BackgroundScroll { Image = image, Speed = 0.02f, Direction = Vector2.UnitX, Scale = new(12.4f * Row, 7 * Row) });
        return wall;
    }

    static Box Showing()
    {
        var skip = Buttons.Normal("Skip").Calls<ShowingAdsPopup>(popup => popup.OnSkip());
        (skip.Anchor, skip.Position) = (Anchor.BottomRight, new(-Look.Huge, Look.Huge));
        var curtain = JoiningScreens.Curtain();
        curtain.Alpha = 0.84f;
        return new("Advertisement")
        {
            Anchor = Anchor.Fill, Components = { new ShowingAdsPopup { Button = skip }, new BackButtonHandler { InvokedButton = skip } },
            Children =
            {
                Cubes(), curtain,
                JoiningScreens.Title(new Label("Slogan") { Text = "Build it. Break it. Share it.", Look = TextLook.Header }),
                new Row("Kind")
                {
                    Anchor = Anchor.TopLeft, Position = new(Look.Huge, -Look.Huge), Spacing = Look.Medium,
                    Children = { new Panel("Sign") { Look = PanelLook.Inset, Padding = new(Look.Medium, Look.Tiny),
                        Children = { new Label("Ad") { Text = "Ad", Look = TextLook.Caption } } }, Pieces.Icon("muted", Look.FaintText) },
                },
                skip,
            },
        };
    }
}
