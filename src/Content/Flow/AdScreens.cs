/*
 * Builds the two forms of an ad, one that fills the screen and a brief one in a bar, and hands
 * both to one AdUIWithTimeout. Both show the wall of cubes from Cubes() under a dark curtain, with
 * a sign that says it is an ad. In both, the ShowingAdsPopup and the back key use the same skip
 * button. Small() is also the image in a bar of DeathScreens.
 */
using System.Numerics;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>The ads. They promote this game, unless others are available.</summary>
static class AdScreens
{
    /// <summary>
    /// Passes the methods themselves, so a popup is only built when its sample is opened.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
        [new("Advertisement", Showing, UIPushOption.InvisibleBlocker), new("Brief advertisement", Brief, DeathBar.Option)];

    internal static void AddTo(ModeScreens screens) =>
        screens.Add(new AdUIWithTimeout { ShowingAdPopup = Showing(), BriefAdPopup = Brief() });

    /// <summary>For buttons that already have an icon.</summary>
    internal static AdLabel Sign(PushButton button) => button.Add(new AdLabel
    {
        Icon = button.Find("Icon")!.Get<Image>()!, Play = button.Icon, Film = Assets.Texture("icons/film"),
    });

    /// <summary>A scrolling wall of all cube materials.</summary>
    static TextureView Cubes()
    {
        // The bottom one of the texture's eight rows isn't full.
        const float Row = 1 / 8f;
        var wall = new TextureView("Cubes") { Anchor = Anchor.Fill, Texture = Assets.Texture("atlas/materials-64") };
        var image = (RawImage)wall;
        // A row is 0.125 of the texture's height, so the window starts at 0.125 to leave out the
        // bottom one. The height of 7 × 0.125 = 0.875 in Scale covers the other seven and ends
        // exactly at 1.
        image.Window = (new(0, Row), Vector2.One);
        wall.Add(new BackgroundScroll { Image = image, Speed = 0.02f, Direction = Vector2.UnitX, Scale = new(12.4f * Row, 7 * Row) });
        return wall;
    }

    /// <summary>The game's own ad, beside the player's buttons.</summary>
    internal static Box Small()
    {
        // The slot only supplies its size, 288 × 162, so that the ad fits where other bars have
        // their image. The mask then cuts off what extends beyond it.
        var (slot, curtain) = (DeathScreens.Slot("Ours"), JoiningScreens.Curtain());
        (curtain.Alpha, curtain.ReceivesPointer) = (0.84f, false);
        return new("Advertisement")
        {
            Size = slot.Size, Components = { new Mask() },
            Children =
            {
                Cubes(), curtain,
                new Column("Middle")
                {
                    Anchor = Anchor.Center, Align = Align.Center,
                    Children = { new Picture("Logo") { Sprite = Assets.Texture("interface/logo"), Size = new(72) },
                        new Label("Name") { Text = "Pavuro", Look = TextLook.Header } },
                },
                Sign(Look.Small),
            },
        };
    }

    static Panel Brief()
    {
        var skip = DeathScreens.Other("Skip").Calls<ShowingAdsPopup>(popup => popup.OnSkip());
        var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = Look.Accent, Radius = 8, KeepAspect = false };
        var way = new Picture("Way") { Height = 16, FlexibleWidth = 1, Color = Look.Inset, Radius = 8, KeepAspect = false,
            Children = { filling } };
        // Bar() takes its last part as the bottom row, so the progress and the skip button have to
        // come last, together in one row.
        var bar = DeathScreens.Bar("BriefAdvertisement", Small(), new Label("Header") { Text = "One moment …", Look = TextLook.Header },
            DeathScreens.Buttons(way, skip));
        // Add returns the new ProgressBar, so one expression puts it on the track and gives it to
        // the popup. The full-screen ad sets no Progress.
        bar.Add(new ShowingAdsPopup { Button = skip, Progress = way.Add(new ProgressBar { Bar = filling.Rect }) });
        bar.Add(new BackButtonHandler { InvokedButton = skip });
        return bar;
    }

    /// <summary>
    /// Anchored at the top left, where right is positive and down is negative: a distance of 20
    /// gives (20, -20).
    /// </summary>
    static Row Sign(float away) => new("Kind")
    {
        Anchor = Anchor.TopLeft, Position = new(away, -away), Spacing = Look.Medium,
        Children = { new Panel("Sign") { Look = PanelLook.Inset, Padding = new(Look.Medium, Look.Tiny),
            Children = { new Label("Ad") { Text = "Ad", Look = TextLook.Caption } } } },
    };

    static Box Showing()
    {
        var skip = Buttons.Normal("Skip").Calls<ShowingAdsPopup>(popup => popup.OnSkip());
        (skip.Anchor, skip.Position) = (Anchor.BottomRight, new(-Look.Huge, Look.Huge));
        var curtain = JoiningScreens.Curtain();
        curtain.Alpha = 0.84f;
        // The sign is kept in a variable to add the muted icon, which the small ad doesn't have.
        var sign = Sign(Look.Huge);
        sign.Children.Add(Pieces.Icon("muted", Look.FaintText));
        return new("Advertisement")
        {
            Anchor = Anchor.Fill, Components = { new ShowingAdsPopup { Button = skip }, new BackButtonHandler { InvokedButton = skip } },
            Children =
            {
                Cubes(), curtain,
                JoiningScreens.Title(new Label("Slogan") { Text = "Build it. Break it. Share it.", Look = TextLook.Header }),
                sign, skip,
            },
        };
    }
}
