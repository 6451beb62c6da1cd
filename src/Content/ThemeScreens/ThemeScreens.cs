/*
 * Builds the windows for choosing, buying and adjusting a theme, and returns the component that
 * drives each. Selection makes the list with its button template; Settings and Preview share Menu,
 * which combines a view of the sky, a clock and a side panel. The methods only create the widgets
 * and hand references to components such as ThemeSelection, ThemeSettingsMenu and ThemeClock,
 * which do the work later. Buttons name the type of component they call, and that component is
 * often attached only after the button exists.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ThemeScreens;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Windows for a world's theme. They leave the world visible, because it shows the changes.</summary>
static class ThemeScreens
{
    /// <summary>
    /// Clock also reads PanelWidth to stay clear of the panel, so a change here moves both.
    /// </summary>
    const float PanelWidth = SettingsScreens.Width + 3 * Look.Large, PictureWidth = 448, PictureHeight = 220;

    internal static ThemeSelection Selection()
    {
        // The grid stays empty here. ThemeSelection gets it together with the template for its
        // buttons.
        var buttons = new Grid("Themes") { CellSize = new(PictureWidth, PictureHeight), Spacing = new(Look.Normal), Columns = 2 };
        // Two columns and the gap between them, so the text is exactly as wide as the grid. The
        // fixed height keeps the window from jumping when the text changes.
        var description = new Label("Description") { Text = "", Plain = true, Width = 2 * PictureWidth + Look.Normal, Height = 68,
            Wraps = true, Color = Look.FaintText };
        var remove = Buttons.Warning("Remove the theme").Calls<ThemeSelection>(selection => selection.AskForRemoval());
        remove.Icon = Assets.Texture("icons/delete");
        return new Panel("ThemeSelection")
        {
            // Above the builders' bar.
            Anchor = Anchor.Center, Position = new(0, 40), Look = PanelLook.Dialog, Spacing = Look.Normal, Align = Align.TopLeft,
            Children = { Top(new("Header") { Text = "Themes", Look = TextLook.Title }, withGold: true), buttons,
                description, remove },
        }.WithCross().Add(new ThemeSelection { ButtonTemplate = ThemeButton(), Buttons = buttons, Description = description, RemovalButton = remove });
    }

    /// <summary>The settings of the world's current theme.</summary>
    internal static ThemeSettingsMenu Settings()
    {
        var others = Buttons.Normal("Other themes").Calls<ThemeMenuController>(menu => menu.OpenSelection());
        (others.Icon, others.FlexibleWidth) = (Assets.Texture("icons/themes"), 1);
        return Menu("ThemeSettings", others, sells: false);
    }

    /// <summary>The preview of a theme that the player can buy.</summary>
    internal static ThemeSettingsMenu Preview()
    {
        // The price sits on the confirm button, so it takes that button's ink, icons included.
        var price = Price(Look.OnConfirm);
        var buy = Buttons.Confirm("Buy").Calls<ThemeOffer>(offer => offer.Buy());
        buy.FlexibleWidth = 1;
        buy.Children.Add(price.Object);
        var menu = Menu("ThemePreview", buy, sells: true);
        // The view and the ThemePicture take their size from the same constants; keep them equal,
        // or the image gets stretched.
        var picture = new TextureView("Sky") { Size = new(Prices.PictureWidth, Prices.PictureHeight), Radius = Look.SmallRadius };
        picture.Add(new ThemePicture { Picture = picture, Width = (int)Prices.PictureWidth, Height = (int)Prices.PictureHeight });
        Prices.Question("ActivateTheme", picture, out var question).GetBelow<PriceLine>()!.Free = TM.N_("Use it");
        // The offer joins ThemeSettingsMenu on the root object of the window, above the buy button
        // that calls it.
        menu.Object.Add(new ThemeOffer { Price = price, Wish = buy.GetBelow<Text>()!, QuestionTemplate = question });
        return menu;
    }

    /// <summary>
    /// The caller supplies the main button below the settings; sells only decides whether the
    /// header shows the player's gold.
    /// </summary>
    static ThemeSettingsMenu Menu(string name, PushButton main, bool sells)
    {
        var close = Buttons.Close();
        var (title, widgets, clock) = (new Label("Title") { Text = "", Plain = true, Look = TextLook.Title },
            new ScrollBox("Settings") { FlexibleWidth = 1, FlexibleHeight = 1 }, Clock());
        // The spacing belongs to Content, because that is what ThemeSettingsMenu receives as the
        // place for its widgets.
        widgets.Content.Spacing = Look.Normal;
        var panel = new Panel("Panel")
        {
            Anchor = Anchor.FillRight, Margins = new(0, Look.Large, Look.Large, Look.Large), Width = PanelWidth, Look = PanelLook.Dialog,
            Spacing = Look.Normal, Align = Align.TopLeft,
            Children = { Top(title, sells), widgets, main, close },
        };
        // Order matters among the children: the view fills the window and catches the pointer
        // though it is clear, so it has to come first, behind the clock and the panel.
        return new Box(name)
        {
            Anchor = Anchor.Fill,
            Children = { new Picture("View") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true,
                Components = { new SkyView() } }, clock.Object, panel },
        }.ClosedBy(close).Add(new ThemeSettingsMenu
        {
            Title = title, Widgets = widgets.Content, Clock = clock, ToggleTemplate = SettingsScreens.Switch(),
            SliderTemplate = SettingsScreens.Number(),
            DurationTemplate = SettingsScreens.Duration(), ChoiceTemplate = SettingsScreens.Choice(),
            ColorTemplate = SettingsScreens.Colors(),
        });
    }

    /// <summary>Leaves room for the close button.</summary>
    static Row Top(Label title, bool withGold)
    {
        // The title takes all spare width, which pushes the gold to the right end.
        title.FlexibleWidth = 1;
        var top = new Row("Top") { FlexibleWidth = 1, Padding = new(0, 40, 0, 0), Children = { title } };
        if (withGold)
            top.Children.Add(AccountPieces.GoldPill());
        return top;
    }

    static ThemeClock Clock()
    {
        const float Height = 48, HandleWidth = 8;
        // Both icons are in the button from the start, and ThemeClock gets both so that it can
        // show the one that fits.
        var (play, pause) = (Pieces.Icon("play", Look.OnAccent), Pieces.Icon("pause", Look.OnAccent));
        var toggle = new PushButton("Toggle") { Look = ButtonLook.Accent, Size = new(56), Padding = 0,
            Children = { play, pause } }.Calls<ThemeClock>(clock => clock.Toggle());
        var (colors, ahead) = (new TextureView("Colors") { Anchor = Anchor.Fill, Radius = Look.SmallRadius },
            new Picture("Ahead") { Anchor = Anchor.Fill, Color = Look.Blocker, KeepAspect = false });
        // The handle is taller than the strip by Look.Small, half of it above and half below. A
        // radius of half the width rounds its ends.
        var handle = new Picture("Handle") { Anchor = Anchor.Center, Size = new(HandleWidth, Height + Look.Small), Color = Color.White,
            Radius = HandleWidth / 2 };
        var slider = new Slider { Max = 100, Target = (Image)handle, Handle = handle.Rect };
        // The clear image makes the whole strip react to the pointer, not just the handle. The
        // children go from back to front: colors, shade, then the handle in a box that gives it
        // the full width to move in.
        var day = new Box("Day")
        {
            FlexibleWidth = 1, Height = Height, Components = { new Image { Color = Color.Clear, ReceivesPointer = true }, slider },
            Children = { colors, ahead, new Box("Way") { Anchor = Anchor.Fill, Children = { handle } } },
        };
        // The right margin is the panel's width, the panel's own margin and one more Look.Large as
        // a gap between the two.
        return new Panel("Clock")
        {
            Anchor = Anchor.FillBottom, Margins = new(Look.Large, PanelWidth + 2 * Look.Large, 0, Look.Large), Height = 72,
            Look = PanelLook.Bar,
            Children = { new Row("Row") { FlexibleWidth = 1, Spacing = Look.Normal, Children = { toggle, day } } },
        }.Add(new ThemeClock { Slider = slider, Colors = colors, Ahead = ahead.Rect, PlayImage = play, PauseImage = pause });
    }

    static ThemeSelectionButton ThemeButton()
    {
        // A clear day, as long as there is no image of this world.
        var air = new Picture("Air") { Anchor = Anchor.Fill, Color = Daylight.Zenith, Radius = Look.SmallRadius, KeepAspect = false };
        // The clouds are transparent over the air behind them, so these two have to stay in this
        // order until a real image covers both.
        var picture = new TextureView("Picture") { Anchor = Anchor.Fill, Texture = Assets.Texture("sky/clouds"),
            Radius = Look.SmallRadius };
        picture.Add(new ThemeImageUVScaler { Image = picture });
        var name = new Label("Name") { Text = "", Plain = true, Look = TextLook.Header };
        // Only the border is visible, as the fill is clear. It comes last in the button so that
        // neither picture nor caption hides it.
        var frame = new Picture("Frame") { Anchor = Anchor.Fill, Color = Color.Clear, Radius = Look.SmallRadius, BorderWidth = 4,
            EdgeColor = Look.Accent, KeepAspect = false };
        var price = Price(Look.Text);
        return new PushButton("Theme")
        {
            Look = ButtonLook.Quiet, Padding = 0, Size = new(PictureWidth, PictureHeight),
            Children =
            {
                air, picture,
                new Panel("Caption")
                {
                    Anchor = Anchor.FillBottom, Look = PanelLook.Inset, Padding = new(Look.Normal, Look.Tiny),
                    Children = { new Row("Line") { FlexibleWidth = 1, Spacing = Look.Medium,
                        Children = { name, new Spacer(), price.Object } } },
                },
                frame,
            },
        }.Calls<ThemeSelectionButton>(button => button.Choose())
        .Add(new ThemeSelectionButton { Name = name, Picture = picture, Price = price, Frame = frame });
    }

    static ThemePrice Price(Color ink)
    {
        // On ordinary text color the icons stand out in the accent color; with any other ink they
        // follow it. So the theme buttons get accented icons, while those on the buy button match
        // its text.
        var (gold, image, badge, member) = (new Label("Gold") { Text = "", Plain = true, Look = TextLook.Number, Color = ink },
            Pieces.Icon("gold", ink == Look.Text ? Look.Accent : ink, 28), AccountPieces.LevelPicture(36),
            Pieces.Icon("crown", ink == Look.Text ? Look.Accent : ink, 28));
        // All four parts are always created. ThemePrice holds a reference to each, so it can show
        // those that apply to a theme.
        return new Row("Price") { Spacing = Look.Small, Children = { badge, image, gold, member } }
            .Add(new ThemePrice { Gold = gold, GoldImage = image, Badge = badge.Get<LevelRequirementPanel>()!, MemberImage = member });
    }
}
