/*
 * Builds the screens where a player picks a class, reads its skills and sees a class unlocked, and
 * the list from which builders add a skill. The methods compose trees of interface objects and
 * pass the parts by reference to the components that run them; clicks return to those components
 * through Calls. Menu nests the others: the carousel gets Card as its template, Card carries
 * Skills, and Skills carries Skill. AddTo registers the menu for play, while Samples opens the
 * same screens with made-up roles. The order of children matters, because later ones lie in front
 * of earlier ones.
 */
using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The screens for choosing a class.</summary>
static class RoleScreens
{
    /// <summary>
    /// The carousel gets the card width as a number of its own, and its window derives its height
    /// from the card height, so both sizes are constants instead of literals in Card.
    /// </summary>
    const float CardWidth = 300, CardHeight = 560;

    /// <summary>The same width as on the other screens that lead into play.</summary>
    const float LeadingWidth = LobbyScreens.StartWidth - 2 * Look.Large;

    /// <summary>
    /// Card builds this many icon slots in advance, whatever the number of skills a role has.
    /// </summary>
    const int MaxIcons = 5;

    internal static IEnumerable<Sample> Samples
    {
        get
        {
            // Stays null until a sample that needs roles is opened. The lambdas below capture this
            // variable, so samples from one read of the property share one list, while another
            // read starts again with null.
            List<SpawnRole>? roles = null;
            return
            [
                new("Roles", show => show.Open(Menu().Copy(), UIPushOption.HideAllExceptStackBottom,
                    menu => menu.Get<SpawnRoleMenu>()!.FindRoles = _ => Roles(show))),
                new("Skills of a role", show => show.Open(Menu().Copy(), UIPushOption.HideAllExceptStackBottom, menu =>
                {
                    // The last made-up role is the one with the highest tier and the most skills.
                    // As it is the only role in the list, ShowSkills can't pick the wrong card.
                    menu.Get<SpawnRoleMenu>()!.FindRoles = _ => [Roles(show)[^1]];
                    show.StartRoutine(ShowSkills(menu));
                })),
                new("Skills to give", () => SkillPicker().Object, UIPushOption.Blocking, picker =>
                    picker.Get<SpawnRoleSkillSelectionMenu>()!.Initialize(AttributePrototypeSettingsManager.GetRoot(
                        AttributeSettingWoType.Avatar), SkillCategory.Tactical, 80, GamePassTier.Tier0, _ => { }, () => { })),
                new("Role unlocked",
                    show => show.Open(Unlocked().Copy(), UIPushOption.Blocking,
                        popup => popup.Get<SpawnRoleUnlockedPopupController>()!.Initialize(Roles(show)[1], QBTeam.Red, isLent: true))),
            ];

            // Needs the bodies of an open show, so the roles can't be made when the samples are
            // listed. The first call makes them and later calls get the same list.
            List<SpawnRole> Roles(ScreenShow show) => roles ??= MakeRoles(show.Bodies);
        }
    }

    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Menu());
        // The click handler asks for a SpawnRoleMenuButton, which is why that component is added
        // to the button below.
        var change = LobbyScreens.Wide(Buttons.Normal("Change class")
            .Calls<SpawnRoleMenuButton>(button => button.ShowSpawnRoleMenu()), "body");
        change.Add(new SpawnRoleMenuButton());
        screens.MenuButtons.Add(change, at: 40);
    }

    /// <summary>Samples for every tier, with no, one, some and all skills.</summary>
    static List<SpawnRole> MakeRoles(OfflineBodies bodies) => [.. Enumerable.Range(0, 5).Select(number =>
    {
        // Runs once for each number from 0 to 4, so the roles get figures of their own.
        var avatar = SceneObject.Create("Figure");
        avatar.SetActive(false);
        bodies.Stand(avatar);
        var skills = AttributePrototypeSettingsManager.CreateAvatarPrototypes();
        // Starts from a copy without children, so that the role holds just the skills added in the
        // loop.
        var some = skills.CopyWithOutChildren(null);
        // The squares give 0, 1, 4, 9 and 16 skills. Take stops early when fewer exist, so the
        // last role gets whatever there is, up to 16.
        foreach (var skill in skills.Children.Values.Take(number * number))
            some.AddChild(skill);
        // The tiers come out as 0, 0, 1, 2 and 3: Math.Max keeps number 0 from becoming tier -1,
        // so the first two roles share tier 0. The ids run from 1000 to 1004, and only the first
        // role is usual.
        return new SpawnRole(number + 1000, avatar, (GamePassTier)Math.Max(0, number - 1), some, IsUsual: number == 0);
    })];

    static IEnumerator ShowSkills(SceneObject menu)
    {
        // Waits two frames before looking for a card, because the menu holds just a card template
        // when it opens. Without a card in the scene, GetBelow would have nothing to return and
        // the call after it would fail.
        yield return null;
        yield return null;
        menu.GetBelow<SpawnRoleSelectionElement>()!.ShowSkillMenu();
    }

    static SceneObject Menu()
    {
        // Back is used in three places: its own click, the BackButtonHandler for the back key, and
        // the menu's BackButton. A replacement has to reach them all.
        var (select, back) = (LobbyScreens.Play(TM.N_("Let's go")).Calls<SpawnRoleMenu>(menu => menu.OnSelectButtonPressed()),
            Buttons.Normal("Back").Calls<SpawnRoleMenu>(menu => menu.Back()));
        (back.Icon, back.Width) = (Assets.Texture("icons/back"), LeadingWidth);
        var tryOut = Buttons.Confirm("Free try").Calls<SpawnRoleMenu>(menu => menu.TryForFree());
        tryOut.Icon = Assets.Texture("icons/gift");
        var lockedText = new Label("Text") { Text = "", Look = TextLook.Body };
        var locked = new PushButton("Locked") { Icon = Assets.Texture("icons/lock"), Children = { lockedText } }.Calls<SpawnRoleMenu>(
            menu => menu.LockedButtonPressed());
        // Both buttons share the Answers row with the select button. The flexible width lets them
        // grow into what is left of LeadingWidth, but not shrink below 300.
        foreach (var button in (PushButton[])[tryOut, locked])
            (button.MinWidth, button.FlexibleWidth, button.Height) = (300, 1, 88);
        var lent = new Label("Lent") { Text = "Yours until you respawn",
            Components = { new OutlineEffect { Distance = new(2), Color = Look.Inset } } };
        // Starts empty and is the content that the scroll view moves. Its spacing is repeated as
        // the carousel's ElementSpacing.
        var roles = new Row("Roles") { Anchor = Anchor.Left, Spacing = Look.Large, Height = CardHeight };
        var bar = ScrollBar();
        // The clear image can't be seen but receives the pointer, so a drag can also begin in a
        // gap between cards. The mask cuts off cards that are scrolled out, and the extra
        // Look.Huge of height leaves room around a card before it is cut.
        var window = new Box("Carousel")
        {
            FlexibleWidth = 1, Height = CardHeight + Look.Huge,
            Components = { new Image { Color = Color.Clear, ReceivesPointer = true }, new Mask() },
            Children = { roles },
        };
        var view = window.Add(new ScrollView { Content = roles.Rect, Horizontal = true, Vertical = false,
            HorizontalBar = bar.Get<ScrollBar>() });
        // ElementWidth and ElementSpacing repeat the width set in Card and the spacing of the row
        // above. Change them together, or the carousel will reckon with other distances than the
        // layout: now a card starts 300 + Look.Large after the one before it.
        var carousel =
            window.Add(new SpawnRoleCarousel { View = view, Drags = window.Add<DragInputHandler>(), ElementTemplate = Card(),
                ElementWidth = CardWidth, ElementSpacing = Look.Large });
        // One switch serves the whole menu: it is a component of the root and also the menu's
        // Switch. The popup from Unlocked brings its own.
        var taking = new SpawnRoleSwitch();
        // Select, free try and locked all go into the Answers row below. This controller gets the
        // references to them, so a button added to that row must be passed here too if it depends
        // on the chosen role.
        var buttons = new SpawnRoleSelectionButtonController { SelectButton = select, FreeTryButton = tryOut,
            FreeTrySign = AdScreens.Sign(tryOut), LockedTierButton = locked,
            LockedTierButtonText = lockedText, FreeTryUI = lent };
        // The shade comes first among the children so that it lies behind the column. The two
        // spacers take up the spare height above and below, which keeps the content in the middle.
        return new Box("SpawnRoleMenu")
        {
            Anchor = Anchor.Fill,
            Components =
            {
                taking, new BackButtonHandler { InvokedButton = back }, buttons,
                new SpawnRoleMenu
                {
                    Carousel = carousel, Switch = taking, BackButton = back, ButtonController = buttons,
                    UnlockedTemplate = Unlocked(),
                },
            },
            Children =
            {
                new Picture("Shade") { Anchor = Anchor.Fill, Color = Look.Inset.WithAlpha(0.2f), KeepAspect = false },
                new Column("Screen")
                {
                    Anchor = Anchor.Fill, Padding = new(0, Look.Huge + Look.Large), Spacing = Look.Normal, Align = Align.Center,
                    Children =
                    {
                        new Spacer(),
                        new Label("Header") { Text = "Choose your class", Look = TextLook.Title, TextSize = 48,
                            Components = { new OutlineEffect { Distance = new(2), Color = Look.Inset } } },
                        window, bar, lent, new Spacer(),
                        new Row("Answers") { Width = LeadingWidth, Spacing = Look.Normal,
                            Children = { LobbyScreens.Leading(select), locked, tryOut } },
                        back,
                    },
                },
            },
        };
    }

    /// <summary>An animated avatar that fills its slot.</summary>
    internal static TextureView AvatarView(float width, float height)
    {
        // The previewer sits on the same object as the picture it draws to. Card, Skills and
        // Unlocked fetch it from there with Get and suppress the null warning, so moving it
        // elsewhere would leave them with null and no compile error.
        var picture = new TextureView("Figure") { Size = new(width, height) };
        picture.Add(new SpawnRolePreviewer { Picture = picture });
        return picture;
    }

    /// <summary>
    /// Menu passes this panel on as a template, and a sample opens a copy of it directly. Pressing
    /// the picture does the same as pressing Play.
    /// </summary>
    internal static Panel Unlocked()
    {
        var (title, avatar, taking) = (new Label("Title") { Text = "", Look = TextLook.Title, MaxWidth = 640, Align = Align.Center },
            AvatarView(420, 540), new SpawnRoleSwitch());
        var play = Buttons.Accent("Play").Calls<SpawnRoleUnlockedPopupController>(popup => popup.OnPressedPlay());
        (play.Icon, play.MinWidth, play.Height) = (Assets.Texture("icons/play"), 320, 72);
        var reward = Buttons.Normal("Tier rewards").Calls<SpawnRoleUnlockedPopupController>(popup => popup.SeeTierReward());
        (reward.Icon, reward.MinWidth) = (Assets.Texture("icons/tier"), 320);
        // The click looks for the controller among the objects above the picture, since the
        // controller sits on the panel. If there is none, the click does nothing. The picture also
        // receives the pointer, as it couldn't be pressed otherwise.
        var background = new Picture("Background") { Size = new(420, 540), Radius = Look.Radius, KeepAspect = false, ReceivesPointer = true,
            Components = { new Button { OnClick = clicked => clicked.FindAbove<SpawnRoleUnlockedPopupController>()?.OnPressedPlay() } },
            Children = { avatar } };
        avatar.Anchor = Anchor.Center;
        return new Panel("RoleUnlocked")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, MinWidth = 720,
            Components =
            {
                taking,
                new SpawnRoleUnlockedPopupController { Background = (Image)background, TitleText = title, Content = background,
                    Previewer = avatar.Get<SpawnRolePreviewer>()!, Switch = taking },
            },
            Children = { title, background, play, reward },
        }.WithCross();
    }

    /// <summary>
    /// The template for one role in the carousel. The whole card is a button, and the smaller
    /// Skills button inside it has its own action.
    /// </summary>
    static PushButton Card()
    {
        // The figure leaves Look.Normal free on both sides and is 560 - 180 = 380 high. The
        // remaining 180 hold the name, the icons and the details, which are placed from the bottom
        // edge, so their offsets depend on this number.
        var avatar = AvatarView(CardWidth - 2 * Look.Normal, CardHeight - 180);
        (avatar.Anchor, avatar.Position) = (Anchor.Top, new(0, -Look.Small));
        var name = new Label("Name") { Anchor = Anchor.Bottom, Position = new(0, 132), Text = "", Look = TextLook.Header };
        // ToList is essential: without it, Select would build new icons on each pass, and the
        // icons put into the row would not be those given to the element.
        var skillIcons = Enumerable.Range(0, MaxIcons).Select(_ => SkillIcon(36)).ToList();
        var icons = new Row("SkillIcons") { Anchor = Anchor.Bottom, Position = new(0, 84), Spacing = Look.Medium };
        foreach (var icon in skillIcons)
            icons.Children.Add(icon.Object);
        // The fill is clear, so just the border shows and the card stays visible through it.
        var frame = new Picture("Frame") { Anchor = Anchor.Fill, Color = Color.Clear, Radius = Look.Radius, BorderWidth = 4,
            EdgeColor = Look.Accent, KeepAspect = false };
        var power = new Label("Power") { Text = "", Plain = true, Look = TextLook.Number };
        var skills = new PushButton("Skills") { Text = "Skills", Height = 52,
            Padding = new(Look.Normal, Look.Tiny) }.Calls<SpawnRoleSelectionElement>(role => role.ShowSkillMenu());
        var details = new Row("Details")
        {
            Anchor = Anchor.Bottom, Position = new(0, Look.Normal), Spacing = Look.Small,
            Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/energy"), Size = new(32), Color = Look.Accent }, power,
                skills },
        };
        var card = new PushButton("Role")
        {
            Look = new(Look.Panel, Look.Text), Size = new(CardWidth, CardHeight), Padding = 0,
        };
        // TierBackgrounds isn't set here, because AddTiers fills the list that the element already
        // owns.
        var element = new SpawnRoleSelectionElement { Button = card, Name = name, SkillIcons = skillIcons,
            Previewer = avatar.Get<SpawnRolePreviewer>()!, Frame = frame, Details = details, Power = power, SkillMenuTemplate = Skills() };
        // The tier bands go in first to lie behind the figure and the texts, and the frame goes in
        // last to lie in front of them.
        AddTiers(card, element.TierBackgrounds);
        card.Children.Add(avatar);
        card.Children.Add(name);
        card.Children.Add(icons);
        card.Children.Add(details);
        card.Children.Add(frame);
        card.Add(element);
        return card;
    }

    /// <summary>The strengths and weaknesses of a class.</summary>
    internal static Panel Skills()
    {
        // The figure and the list have the same height, 560, because they stand side by side in
        // the Columns row.
        var (avatar, rows, power) = (AvatarView(340, 560), new ScrollBox("Skills") { Size = new(760, 560) },
            new Label("Power") { Text = "", Plain = true, Look = TextLook.Number });
        rows.Content.Spacing = Look.Medium;
        var none = new Label("NoSkills") { Text = "No special skills.", Look = TextLook.Caption };
        // This label lies in the same container that the menu gets for its skill rows, so code
        // that empties the container must spare it.
        rows.Items.Add(none);
        // The bands fill their parent, so this box takes the figure's size to make them end where
        // the figure does.
        var background = new Box("Background") { Size = avatar.Size };
        var menu = new SpawnRoleSelectionSkillMenu { SkillElementContainer = rows.Content, NoSkillsText = none,
            Previewer = avatar.Get<SpawnRolePreviewer>()!, SpawnRoleCost = power, SkillElementTemplate = Skill() };
        // Has to run before the figure is added, or the bands would cover it.
        AddTiers(background, menu.TierBackgrounds);
        avatar.Anchor = Anchor.Center;
        background.Children.Add(avatar);
        return new Panel("RoleSkills")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { menu },
            Children =
            {
                new Row("Header")
                {
                    Spacing = Look.Medium,
                    Children = { new Label("Title") { Text = "Skills", Look = TextLook.Title },
                        new Picture("Icon") { Sprite = Assets.Texture("icons/energy"), Size = new(32), Color = Look.Accent }, power },
                },
                new Row("Columns") { Spacing = Look.Large, Children = { background, rows } },
            },
        }.WithCross();
    }

    /// <summary>A row with icon, name, description, and a bar for the strength.</summary>
    static Row Skill()
    {
        var (icon, name, words) = (SkillIcon(56), new Label("Name") { Text = "", Plain = true, Look = TextLook.Header, TextSize = 26 },
            new Label("Words") { Text = "", Look = TextLook.Caption, MaxWidth = 420 });
        // Both bars fill the same 180 by 16 track and start at full size, one on top of the other.
        // The row's component gets them as separate images for strength and weakness.
        var (good, bad) = (Filling("Good", "#4ADE80"), Filling("Bad", "#FF7A7D"));
        return new("Skill")
        {
            Spacing = Look.Normal, Padding = new(Look.Medium, Look.Small),
            Components = { new Image { Color = Look.Inset, Radius = Look.SmallRadius },
                new SpawnRoleSelectionSkillElement { Icon = icon, NameText = name, DescriptionText = words, PowerFillImage = (Image)good,
                    NegativePowerFillImage = (Image)bad } },
            Children =
            {
                icon.Object, new Column("Text") { Spacing = Look.Tiny, FlexibleWidth = 1, Align = Align.Left, Children = { name, words } },
                new Picture("Way") { Size = new(180, 16), Color = Look.Inset, Radius = 8, KeepAspect = false, Children = { good, bad } },
            },
        };
    }

    /// <summary>
    /// The horizontal fill lets a bar show a part of its width without being resized. The radius of
    /// 8 is half the track's height, which rounds the ends fully.
    /// </summary>
    static Picture Filling(string name, Color color) =>
        new(name) { Anchor = Anchor.Fill, Color = color, Radius = 8, KeepAspect = false, Fill = FillKind.Horizontal };

    /// <summary>Marks skills that are weaknesses.</summary>
    internal static SpawnRoleSkillIconController SkillIcon(float size)
    {
        // All sizes are shares of the icon's size, so the mark keeps its proportions. For an icon
        // of 36, the mark is 15.84 wide with a radius of 7.92, half its width and thus a circle,
        // and it sticks out 2.88 to the right and below.
        var (picture, mark) = (new Picture("Skill") { Anchor = Anchor.Fill },
            new Picture("Worse") { Anchor = Anchor.BottomRight, Position = new(size * 0.08f, -size * 0.08f), Size = new(size * 0.44f),
                Radius = size * 0.22f, Color = "#B3373B", KeepAspect = false });
        mark.Children.Add(new Picture("Minus") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/minus"),
            Size = new(size * 0.34f) });
        // Add returns the component, not the box, so callers put the icon into a layout through
        // its Object.
        return new Box("Icon") { Size = new(size), Children = { picture, mark } }.Add(
            new SpawnRoleSkillIconController { SkillIcon = (Image)picture, NegativeMark = mark });
    }

    /// <summary>Size of the lists of existing and of available skills. It is the same, because one covers the other.</summary>
    internal static readonly Vector2 SkillList = new(600, 720);

    /// <summary>For builders: skills of one kind that could be added to a class.</summary>
    internal static SpawnRoleSkillSelectionMenu SkillPicker()
    {
        var rows = new ScrollBox("Skills") { Size = SkillList };
        var none = new Label("NoSkills") { Text = "This class already has every skill.", Look = TextLook.Caption };
        rows.Items.Add(none);
        // Leaves Look.Large free on both sides of the list's width, so that a long hint wraps
        // within the list.
        var bubble = Bubble(Look.Large, SkillList.X - 2 * Look.Large);
        var panel = Pieces.Window("SkillPicker", TM.N_("Add a skill"), rows);
        panel.Spacing = Look.Normal;
        panel.Children.Add(bubble.Object);
        // As in Skills, the label for the empty case shares its container with the rows made from
        // the template.
        return panel.Add(new SpawnRoleSkillSelectionMenu { SkillSelectionElementContainer = rows.Content, NoSkillsText = none,
            SkillSelectionElementTemplate = SkillToPick(), InfoTextBubble = bubble });
    }

    /// <summary>
    /// The row itself adds the skill when pressed, while the info button inside it has its own
    /// click for explaining the skill.
    /// </summary>
    static PushButton SkillToPick()
    {
        var (icon, name, cost) = (SkillIcon(48), new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1 },
            new Label("Cost") { Text = "", Plain = true, Look = TextLook.Number, Width = 64, Align = Align.Right });
        var cog = new Picture("Settings") { Sprite = Assets.Texture("icons/settings"), Size = new(28), Color = Look.FaintText };
        var info = InfoButton();
        return new PushButton("Skill")
        {
            Height = 72, FlexibleWidth = 1, Spacing = Look.Normal, Children = { icon.Object, name, cog, Pieces.Icon("energy", size: 24), cost, info.Object },
            Components = { new SpawnRoleSkillSelectionElement { Icon = icon, NameText = name, CostText = cost, InfoButton = info,
                CogWheelIcon = cog } },
        }.Calls<SpawnRoleSkillSelectionElement>(skill => skill.AddSkill());
    }

    /// <summary>
    /// Calls must come before Add: Calls gives back the button, but Add gives back the component,
    /// which is what this method returns.
    /// </summary>
    internal static SpawnRoleSkillInfoButton InfoButton() => new PushButton("Info")
    {
        Look = ButtonLook.Quiet, Size = new(44), Padding = 0,
        Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/info"), Size = new(28), Color = Look.FaintText } },
    }.Calls<SpawnRoleSkillInfoButton>(info => info.ShowInfo()).Add(new SpawnRoleSkillInfoButton());

    /// <summary>
    /// Fills the caller's list and adds the same objects to the place, so the component that owns
    /// the list can reach the bands by index: tier 1 is at 0 and tier 3 at 2. Tier 0 has no band.
    /// Call it before adding other children, which would otherwise end up behind the bands.
    /// </summary>
    internal static void AddTiers(SceneObject place, List<SceneObject> backgrounds)
    {
        for (int tier = 1; tier <= TierPieces.Colors.Length; tier++)
        {
            backgrounds.Add(TierBackground(tier));
            place.Children.Add(backgrounds[^1]);
        }
    }

    /// <summary>A band in the tier's color, with its emblem.</summary>
    static Picture TierBackground(int tier)
    {
        // A new emblem starts with the picture of the first tier, so Show must set the right one.
        var emblem = TierPieces.Emblem(56);
        emblem.Show((GamePassTier)tier);
        (emblem.Rect.Anchor, emblem.Rect.IgnoreLayout, emblem.Rect.AnchoredPosition) = (Anchor.TopLeft, true, new(Look.Small, -Look.Small));
        // The color index is one less than the tier. Only tiers from 1 to the number of colors
        // work; tier 0 would read index -1 and throw.
        return new($"Tier{tier}")
        {
            Anchor = Anchor.Fill, Color = TierPieces.Colors[tier - 1].WithAlpha(0.22f), Radius = Look.Radius, KeepAspect = false,
            Children = { emblem.Object },
        };
    }

    /// <summary>A hint that fades, at the given height above the bottom edge.</summary>
    internal static GamePassesTextBubble Bubble(float height, float mostWidth = 640)
    {
        // Starts transparent and lets the pointer through, so a hint doesn't block the buttons
        // that it covers.
        var (group, text) = (new CanvasGroup { Alpha = 0, BlocksPointer = false },
            new Label("Text") { Text = "", MaxWidth = mostWidth, Align = Align.Center });
        var fade = new NotificationFade { Group = group, Duration = 4 };
        var panel = new Panel("Hint") { Anchor = Anchor.Bottom, Position = new(0, height), Look = PanelLook.Card,
            Components = { group, fade }, Children = { text } };
        ((Image)panel).ReceivesPointer = false;
        // The hint starts inactive as well as transparent, so making it visible takes both
        // activating the panel and raising the group's alpha.
        panel.SetActive(false);
        return panel.Add(new GamePassesTextBubble { Fader = fade, Text = text });
    }

    /// <summary>
    /// Returns the track, which Menu places below the carousel as a child of its own. The scroll
    /// view gets the ScrollBar component from it with Get, so that component has to stay on the
    /// track and not on the handle.
    /// </summary>
    static Picture ScrollBar()
    {
        var handle = new Picture("Handle") { Anchor = Anchor.Fill, Color = Look.FaintText, Radius = 5, KeepAspect = false };
        var track = new Picture("Bar") { Size = new(480, 10), Color = Look.Inset, Radius = 5, KeepAspect = false, Children = { handle } };
        track.Add(new ScrollBar { Vertical = false, Handle = handle.Rect, Target = (Image)handle });
        return track;
    }
}
