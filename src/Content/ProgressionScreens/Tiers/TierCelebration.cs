/*
 * Builds the full-screen celebration of a new tier, and the card that presents a role. Window
 * creates a TierUnlockedPopupController with a card for each kind of news and puts the cards on
 * top of one shared background. The simple cards come from Card, and the one with the roles from
 * Roles; both finish in Whole, which leaves them inactive, so the controller decides what is
 * visible. RoleCard serves as a template here and also for TierPage, which passes its own size.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The celebration of a new tier: one card after the other, over the whole screen.</summary>
static class TierCelebration
{
    const float CardWidth = 280, CardHeight = 560, ViewWidth = 1800, TitleSize = 84;

    /// <summary>
    /// Backgrounds for the celebration, in the order of the tiers. The role cards take theirs from
    /// TierPieces.CardColors instead.
    /// </summary>
    static readonly Color[] colors = ["#7A4626", "#5A6F8C", "#B87410"];

    /// <summary>
    /// Two parts: the window itself, and a step among the death steps that carries
    /// TierUnlockedOnDeath.
    /// </summary>
    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Window(), UIPushOption.HideAll | UIPushOption.InvisibleBlocker);
        screens.DeathSteps.Add(new Box("Tier") { Components = { new TierUnlockedOnDeath() } });
    }

    static Box Window()
    {
        // Larger than the screen, because otherwise the world would be visible at the edges while the window opens.
        var background = new Picture("Background") { Anchor = Anchor.Fill, Margins = -80, KeepAspect = false, ReceivesPointer = true,
            Components = { new VerticalGradient { Top = Color.White, Bottom = new(0.42f, 0.42f, 0.5f) } } };
        // Raised by 90 like the sign in Card, so that the rays spread from behind the middle of
        // the sign.
        var rays = new Picture("Rays") { Anchor = Anchor.Center, Position = new(0, 90), Size = new(2400),
            Sprite = Assets.Texture("effects/rays"), Color = Color.White.WithAlpha(0.1f) };
        // 320 is also the size of the box that Card puts around a sign, so the emblem fills it.
        var (sign, emblem) = TierPieces.ShiningEmblem(320, 0.5f);
        // A second emblem for the card with the roles. Both are in Emblems, because the controller
        // has to keep them on the same tier.
        var roleEmblem = TierPieces.Emblem(110);
        sign.Get<EmblemEntrance>()!.SparkCount = 70;
        var (rolesCard, roles, culler) = Roles(roleEmblem);
        // The numbers are the seconds for which a card is meant to be shown. The card for the
        // maker's thanks has a fixed title; the others start with an empty one.
        var controller = new TierUnlockedPopupController
        {
            Background = (Image)background, TierColors = colors, Emblems = [emblem, roleEmblem],
            TierCard = Card("Tier", 2.2f, Color.Clear, sign),
            XPCard = Card("Experience", 1.6f, "#5B3A96", Shining("experience", "#D9C2FF")),
            LootCard = Card("Loot", 2.2f, Color.Clear, Shining("gift", Color.White)),
            AccessCard = Card("Access", 2.2f, Color.Clear, Shining("logic", Color.White)),
            CreatorSupportCard = Card("Thanks", 2.6f, "#1F7A4A", Shining("like", "#C9FFDF"), TM.N_("The maker of this game thanks you!")),
            FreeTryCard = Card("FreeTry", 2.6f, Color.Clear, Shining("gift", Color.White)), SpawnRoleCard = rolesCard,
            SpawnRoles = roles, ContentCuller = culler, SpawnRoleInfoTemplate = RoleCard(),
        };
        var window = new Box("TierUnlocked") { Anchor = Anchor.Fill, Components = { controller }, Children = { background, rays } };
        // The cards are read back from the controller, so they can be added after it exists. They
        // follow the background and the rays and therefore lie above them. A new card must be
        // listed here as well, or it would not be part of the window.
        foreach (var card in (TierUnlockedPopupContent[])[controller.TierCard, controller.XPCard, controller.LootCard,
            controller.AccessCard, controller.CreatorSupportCard, controller.FreeTryCard, rolesCard])
            window.Children.Add(card.Object);
        return window;
    }

    /// <summary>With buttons for the possible actions.</summary>
    internal static Panel RoleCard(float width = CardWidth, float height = CardHeight)
    {
        // 150 of the height stays free for the strip at the top and the button at the bottom: the
        // default card of 560 gets an avatar 410 high, the one of 600 in TierPage gets 450.
        var avatar = RoleScreens.AvatarView(width - Look.Large, height - 150);
        (avatar.Anchor, avatar.Position) = (Anchor.Top, new(0, -Look.Huge - Look.Medium));
        var (power, taking) = (new Label("Power") { Text = "", Plain = true, Look = TextLook.Number },
            new SpawnRoleSwitch { ClosesAll = true });
        var team = new Picture("Team") { Anchor = Anchor.FillTop, Height = 6, Radius = 3, Margins = new(Look.Small, Look.Small, 0, 0),
            KeepAspect = false };
        var background = new Picture("Background") { Anchor = Anchor.Fill, Radius = Look.Radius, KeepAspect = false };
        var info = new PushButton("Skills")
        {
            Look = ButtonLook.Quiet, Size = new(44), Padding = 0, Anchor = Anchor.TopRight, Position = new(-Look.Small, -Look.Medium),
            Icon = Assets.Texture("icons/info"),
        }.Calls<GamePassesSpawnRoleRewardInfo>(role => role.ShowSkills());
        // These buttons and the one for editing lie on the same spot at the bottom of the card.
        // The reward component holds them all, so that it can show the one that fits.
        var (play, tryOut, locked) = (Action("Play", "play", ButtonLook.Normal, role => role.Play()),
            Action("Try it", "gift", ButtonLook.Confirm, role => role.TryForFree()),
            Action(TM.N_("Locked"), "lock", ButtonLook.Normal, role => role.TellWhyLocked()));
        var edit = Action("Change", "edit", ButtonLook.Normal, role => role.Edit());
        // Pale, but it still takes clicks, because a click tells the player why the role is
        // locked.
        locked.Alpha = 0.6f;
        // Narrower than the card, and 84 above its lower edge, to leave the button below it free.
        var bubble = TierPieces.Tip(width - 3 * Look.Large);
        (bubble.Rect.Anchor, bubble.Rect.AnchoredPosition) = (Anchor.Bottom, new(0, 84));
        // No padding, because the children are placed by their anchors. The background comes first
        // so that it lies behind everything else. The casts take the Image out of a Picture, which
        // is what the component expects.
        return new("Role")
        {
            Look = PanelLook.Card with { Color = Color.White.WithAlpha(0.1f) }, Size = new(width, height), Padding = 0,
            Components =
            {
                taking, new GamePassesSpawnRoleRewardInfo
                {
                    Previewer = avatar.Get<SpawnRolePreviewer>()!, Power = power, TeamColor = (Image)team, PlayButton = play,
                    FreeTryButton = tryOut, FreeTrySign = AdScreens.Sign(tryOut), LockedButton = locked, EditButton = edit,
                    LockedBubble = bubble, Background = (Image)background,
                    TierColors = TierPieces.CardColors,
                    Switch = taking, SkillMenuTemplate = RoleScreens.Skills(), UnlockedTemplate = RoleScreens.Unlocked(),
                },
            },
            Children =
            {
                background, avatar, team, info, play, tryOut, locked, edit, bubble.Object,
                new Row("Strength") { Anchor = Anchor.TopLeft, Position = new(Look.Normal, -Look.Normal), Spacing = Look.Tiny,
                    Children = { Pieces.Icon("energy", size: 28), power } },
            },
        };

        // Takes its width from the card around it. The icon is a bare name: "gift" becomes
        // "icons/gift".
        PushButton Action(string text, string icon, ButtonLook look, Action<GamePassesSpawnRoleRewardInfo> action) => new PushButton(text)
        {
            Look = look, Anchor = Anchor.Bottom, Position = new(0, Look.Medium), Width = width - Look.Large,
            Icon = Assets.Texture("icons/" + icon), Text = text,
        }.Calls(action);
    }

    /// <summary>
    /// The last card, with a row of roles that starts empty. The controller gets the row, the
    /// culler and the card separately, hence three results.
    /// </summary>
    static (TierUnlockedPopupContent Card, Row Roles, GamePassesShopContentCuller Culler) Roles(TierEmblem emblem)
    {
        // At least as wide as the view. Otherwise the cards would be on the left.
        var roles = new Row("Roles") { Anchor = Anchor.Left, Spacing = Look.Large, Align = Align.Center, MinWidth = ViewWidth,
            Height = CardHeight };
        var view = new ScrollView { Content = roles.Rect, Horizontal = true, Vertical = false };
        var culler = new GamePassesShopContentCuller { View = view };
        // The image is transparent but receives the pointer, so that the row can also be dragged
        // by the gaps between the cards.
        var window = new Box("Classes") { Anchor = Anchor.Center, Position = new(0, -90), Size = new(ViewWidth, CardHeight),
            Components = { new Image { Color = Color.Clear, ReceivesPointer = true }, view, culler }, Children = { roles } };
        var go = Buttons.Accent("Continue").Calls<TierUnlockedPopupController>(popup => popup.Continue());
        (go.Anchor, go.Position, go.MinWidth, go.Height, go.Icon) = (Anchor.Bottom, new(0, 48), 320, 72, Assets.Texture("icons/next"));
        emblem.Rect.Anchor = Anchor.Top;
        // Otherwise a layout could move the emblem away from the position that is set next.
        emblem.Rect.IgnoreLayout = true;
        emblem.Rect.AnchoredPosition = new(0, -36);
        var title = Title("", 52);
        (title.Anchor, title.Position) = (Anchor.Top, new(0, -156));
        // No display time here, unlike in Card: this card has a button to continue.
        var card = new TierUnlockedPopupContent { TitleText = title, MainContent = window.Rect, Group = new() };
        // The back button does the same as "Continue". Its handler is on the card, so it is
        // inactive as long as the card is.
        Whole("Classes", card, emblem.Object, window, title, go).Add(new BackButtonHandler { InvokedButton = go });
        return (card, roles, culler);
    }

    static TierUnlockedPopupContent Card(string name, float seconds, Color background, SceneObject sign, string text = "")
    {
        var (title, content) = (Title(text, TitleSize),
            new Box("Sign") { Anchor = Anchor.Center, Position = new(0, 90), Size = new(320), Children = { sign } });
        sign.Rect.Anchor = Anchor.Center;
        (title.Anchor, title.Position) = (Anchor.Center, new(0, -190));
        var card = new TierUnlockedPopupContent { BackgroundColor = background, DisplayTime = seconds, TitleText = title,
            MainContent = content.Rect, Group = new() };
        // The returned box isn't needed, because Window gets it from card.Object.
        Whole(name, card, content, title);
        return card;
    }

    /// <summary>
    /// Puts a card and its parts on a box that fills the screen. The card's Group must be set
    /// before, since it becomes a component of the same box. Later parts lie above earlier ones.
    /// </summary>
    static Box Whole(string name, TierUnlockedPopupContent card, params ReadOnlySpan<SceneObject> parts)
    {
        var whole = new Box(name) { Anchor = Anchor.Fill, Components = { card.Group, card } };
        foreach (var part in parts)
            whole.Children.Add(part);
        // Otherwise the cards would be visible on top of each other when the window opens.
        whole.SetActive(false);
        return whole;
    }

    static Label Title(string text, float size)
    {
        var title = Notice.Shout("Title", text, size);
        (title.MaxWidth, title.Align) = (1500, Align.Center);
        return title;
    }

    /// <summary>
    /// The glow of 760 is much larger than the box of 320 and extends beyond it. Layout counts with
    /// the box.
    /// </summary>
    static Box Shining(string icon, Color color) => new("Sign")
    {
        Size = new(320),
        Children =
        {
            new Picture("Glow") { Anchor = Anchor.Center, Size = new(760), Sprite = Assets.Texture("effects/soft"),
                Color = color.WithAlpha(0.35f) },
            new Picture("Icon") { Anchor = Anchor.Center, Size = new(230), Sprite = Assets.Texture("icons/" + icon), Color = color },
        },
    };
}
