/*
 * Builds the menu for choosing a class and the popup for an unlocked one. Menu creates the widgets
 * first, because the SpawnRoleMenu component on its root takes references to them, and it passes
 * Card and Unlocked on as templates. Cards and popup both show a Figure, whose SpawnRolePreviewer
 * they fetch from the returned view. Buttons name their target only by component type through
 * Calls, and that component sits on the root above them.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Where players choose what they are.</summary>
static class RoleScreens
{
    const float CardWidth = 300, CardHeight = 540;

    /// <summary>
    /// Index 0 belongs to tier 1. Card makes one background for each entry, so a fourth colour here
    /// gives each card a fourth tier.
    /// </summary>
    static readonly Color[] tierColors = ["#B9794A", "#AEBBCB", "#FFB224"];

    internal static SceneObject Menu()
    {
        var (select, back) = (Buttons.Accent("Play").Calls<SpawnRoleMenu>(menu => menu.OnSelectButtonPressed()), Buttons.Normal("Back").Calls<SpawnRoleMenu>(menu => menu.Back()));
        (select.Icon, back.Icon) = (Assets.Texture("icons/play"), Assets.Texture("icons/back"));
        var tryOut = Buttons.Confirm("Free try").Calls<SpawnRoleMenu>(menu => menu.TryForFree());
        tryOut.Icon = Assets.Texture("icons/gift");
        var lockedText = new Label("Text") { Text = "", Look = TextLook.Body };
        var locked = new PushButton("Locked") { Icon = Assets.Texture("icons/lock"), Children = { lockedText } }.Calls<SpawnRoleMenu>(menu => menu.LockedButtonPressed());
        // These three share a least width and a height, so the row keeps its look whichever of
        // them is visible. Back gets only the height.
        foreach (var button in (PushButton[])[select, tryOut, locked])
            (button.MinWidth, button.Height) = (320, 72);
        back.Height = 72;
        var (lent, bubble) = (new Label("Lent") { Text = "Yours until you respawn", Look = TextLook.Caption, Color = Look.Accent }, Bubble());
        var roles = new Row("Roles") { Anchor = Anchor.Left, Spacing = Look.Large, Height = CardHeight };
        var bar = ScrollBar();
        // The clear image is invisible but catches the pointer in the gaps between cards, so a
        // drag can start there. The mask cuts off cards beyond the window. The scroll bar is a
        // sibling in the column and not a child, or the mask would clip it as well.
        var window = new Box("Carousel")
        {
            FlexibleWidth = 1, Height = CardHeight + Look.Huge,
            Components = { new Image { Color = Color.Clear, CatchesPointer = true }, new Mask() },
            Children = { roles },
        };
        var view = window.Add(new ScrollView { Content = roles.Rect, Horizontal = true, Vertical = false, HorizontalBar = bar.Get<ScrollBar>() });
        // Width and spacing repeat what Card and the Roles row use, so they have to change
        // together. From one card to the next it is 300 plus Look.Large.
        var carousel = window.Add(new SpawnRoleCarousel { View = view, ElementTemplate = Card(), ElementWidth = CardWidth, ElementSpacing = Look.Large });
        var taking = new SpawnRoleSwitch();
        return new Box("SpawnRoleMenu")
        {
            Anchor = Anchor.Fill,
            Components =
            {
                taking, new BackButtonHandler { InvokedButton = back },
                new SpawnRoleMenu
                {
                    CameraMaskMode = Client.Cameras.MaskMode.SkyBoxOnly, Carousel = carousel, Switch = taking, BackButton = back, SelectButton = select, FreeTryButton = tryOut, LockedButton = locked,
                    LockedText = lockedText, FreeTryMark = lent, LockedBubble = bubble, UnlockedTemplate = Unlocked(),
                },
            },
            Children =
            {
                new Column("Screen")
                {
                    // A Spacer at each end keeps the content in the middle. The bubble is not in
                    // this column but follows it under the root, so it takes no room in the layout
                    // and lies in front.
                    Anchor = Anchor.Fill, Padding = new(0, Look.Huge), Spacing = Look.Normal, Align = Align.Centre,
                    Children =
                    {
                        new Spacer(), new Label("Header") { Text = "Choose your class", Look = TextLook.Title, TextSize = 48 }, window, bar,
                        lent, new Row("Buttons") { Spacing = Look.Normal, Children = { select, tryOut, locked, back } }, new Spacer(),
                    },
                },
                bubble.Object,
            },
        };
    }

    /// <summary>A figure that moves, as large as its place.</summary>
    internal static TextureView Figure(float width, float height)
    {
        // The previewer sits on the same picture that it refers to, so a caller needs only the
        // returned view to reach both.
        var picture = new TextureView("Figure") { Size = new(width, height) };
        picture.Add(new SpawnRolePreviewer { Picture = picture });
        return picture;
    }

    internal static Panel Unlocked()
    {
        var (title, figure, taking) = (new Label("Title") { Text = "", Look = TextLook.Title, MaxWidth = 640, Align = Align.Centre }, Figure(360, 520), new SpawnRoleSwitch());
        var play = Buttons.Accent("Play").Calls<SpawnRoleUnlockedPopupController>(popup => popup.OnPressedPlay());
        (play.Icon, play.MinWidth, play.Height) = (Assets.Texture("icons/play"), 320, 72);
        var close = Buttons.Close().Calls<PopElement>(element => element.Pop());
        // The controller gets this object twice: its Image as Background, and the object itself,
        // with the figure in it, as Content. Centred, the figure of 360 x 520 leaves 30 free at
        // each side and 10 above and below.
        var background = new Picture("Background") { Size = new(420, 540), Radius = Look.Radius, KeepAspect = false, Children = { figure } };
        figure.Anchor = Anchor.Centre;
        return new("RoleUnlocked")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, MinWidth = 720,
            Components =
            {
                taking, new PopElement(), new BackButtonHandler { InvokedButton = close },
                new SpawnRoleUnlockedPopupController { Background = (Image)background, TitleText = title, Content = background, Previewer = figure.Get<SpawnRolePreviewer>(), Switch = taking },
            },
            Children = { title, background, play, close },
        };
    }

    static PushButton Card()
    {
        // The figure hangs from the top and is 540 - 84 = 456 high, which leaves room below it for
        // the energy icon and the number.
        var figure = Figure(CardWidth - 2 * Look.Normal, CardHeight - 84);
        (figure.Anchor, figure.Position) = (Anchor.Top, new(0, -Look.Small));
        // Only the edge has a colour, so the frame can lie in front of everything without hiding
        // it.
        var frame = new Picture("Frame") { Anchor = Anchor.Fill, Color = Color.Clear, Radius = Look.Radius, BorderWidth = 4, EdgeColor = Look.Accent, KeepAspect = false };
        var power = new Label("Power") { Text = "", Plain = true, Look = TextLook.Number };
        var details = new Row("Details")
        {
            Anchor = Anchor.Bottom, Position = new(0, Look.Normal), Spacing = Look.Small,
            Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/energy"), Size = new(32), Color = Look.Accent }, power },
        };
        var card = new PushButton("Role")
        {
            Look = new(Look.Panel, Look.Text), Size = new(CardWidth, CardHeight), Padding = 0,
        };
        var element = new SpawnRoleSelectionElement { Button = card, Previewer = figure.Get<SpawnRolePreviewer>(), Frame = frame, Details = details, Power = power };
        // Tiers count from 1, but the list from 0: the background of tier 3 is at index 2 of
        // TierBackgrounds.
        for (int tier = 1; tier <= tierColors.Length; tier++)
        {
            var background = TierBackground(tier);
            element.TierBackgrounds.Add(background);
            card.Children.Add(background);
        }
        // Later children lie in front: the figure covers the tier backgrounds, and the details and
        // the frame cover the figure.
        card.Children.Add(figure);
        card.Children.Add(details);
        card.Children.Add(frame);
        card.Add(element);
        return card;
    }

    /// <summary>A band in the tier's colour, with its number.</summary>
    static Picture TierBackground(int tier)
    {
        // Valid from 1 to the length of tierColors; anything else throws. The band uses the colour
        // at an alpha of 0.22, the badge at full strength.
        var color = tierColors[tier - 1];
        return new($"Tier{tier}")
        {
            Anchor = Anchor.Fill, Color = color.WithAlpha(0.22f), Radius = Look.Radius, KeepAspect = false,
            Children =
            {
                new Row("Badge")
                {
                    Anchor = Anchor.TopLeft, Position = new(Look.Normal, -Look.Normal), Spacing = Look.Tiny,
                    Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/tier"), Size = new(32), Color = color }, new Label("Number") { Text = $"{tier}", Plain = true, Look = TextLook.Number, Color = color } },
                },
            },
        };
    }

    /// <summary>A hint over the buttons.</summary>
    static GamePassesTextBubble Bubble()
    {
        var (group, text) = (new CanvasGroup { Alpha = 0, BlocksPointer = false }, new Label("Text") { Text = "", MaxWidth = 640, Align = Align.Centre });
        // The fader works on the group that sits on the panel, so panel and text fade as one.
        var fade = new NotificationFade { Group = group, Duration = 4 };
        var panel = new Panel("Hint") { Anchor = Anchor.Bottom, Position = new(0, 190), Look = PanelLook.Card, Components = { group, fade }, Children = { text } };
        ((Image)panel).CatchesPointer = false;
        // The hint starts inactive as well as transparent, so showing it takes both activation and
        // the fader. Menu gets the component back and reaches the panel through its Object.
        panel.SetActive(false);
        return panel.Add(new GamePassesTextBubble { Fader = fade, Text = text });
    }

    static Picture ScrollBar()
    {
        var handle = new Picture("Handle") { Anchor = Anchor.Fill, Color = Look.FaintText, Radius = 5, KeepAspect = false };
        // Half the height of 10 is the radius of 5, which rounds the ends of track and handle
        // fully.
        var track = new Picture("Bar") { Size = new(480, 10), Color = Look.Inset, Radius = 5, KeepAspect = false, Children = { handle } };
        track.Add(new ScrollBar { Vertical = false, Handle = handle.Rect, Target = (Image)handle });
        return track;
    }
}
