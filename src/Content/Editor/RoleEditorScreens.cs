/*
 * Builds the editor window for a class and the dialogs that it uses for tier, team, looks, bodies
 * and skills. Each screen method makes the widgets first, places them in a window or row, hands
 * the same widgets to a component and returns that component. Editor() calls the others directly
 * or through each other, so the finished menu already holds its dialogs as templates. Click
 * handlers get their component as an argument or look it up from the clicked button, and so keep
 * no reference to the objects built here.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The editor for classes. Its windows open from the left, so that the avatar stays visible.</summary>
static class RoleEditorScreens
{
    /// <summary>
    /// BesideEditor is the editor's own offset (Look.Huge), its width of 460 and a gap of two
    /// Look.Large. If Editor() changes its position, this has to change with it.
    /// </summary>
    const float Width = 460, BesideEditor = Look.Huge + Width + 2 * Look.Large;

    /// <summary>
    /// Skills() indexes this with the number of the SkillCategory: 0 is Defense, 1 Offense, 2
    /// Tactics. The order has to follow the enum, and a category without a name here would throw an
    /// IndexOutOfRangeException while the dialog is built.
    /// </summary>
    static readonly string[] categories = [TM.N_("Defense"), TM.N_("Offense"), TM.N_("Tactics")];

    internal static SpawnRoleEditorMenu Editor()
    {
        // Made before the window, because each is needed twice: in the window and as a field of
        // the menu. A radius of 18 is half of 36, which makes the team picture round.
        var (cost, team, tier) = (new Label("Power") { Text = "", Plain = true, Look = TextLook.Title },
            new Picture("Team") { Size = new(36), Radius = 18, KeepAspect = false }, Tier());
        var play = Buttons.Accent("Play as this class").Calls<SpawnRoleEditorMenu>(menu => menu.OnEnterPlayMode());
        (play.Icon, play.Height, play.FlexibleWidth) = (Assets.Texture("icons/play"), 72, 1);
        var teamButton = Part("team", "Team", menu => menu.OnTeamEditPressed());
        teamButton.Children.Add(team);
        // Add has to come last in the chain, because it returns the new component and not the
        // panel. Teams(), Looks() and Skills() run right here, so each editor has its own set of
        // dialogs.
        return new Panel("RoleEditor")
        {
            Anchor = Anchor.Left, Position = new(Look.Huge, 0), Look = PanelLook.Dialog, Spacing = Look.Normal, Width = Width,
            Align = Align.TopLeft,
            Children =
            {
                new Row("Header") { Spacing = Look.Medium,
                    Children = { new Label("Title") { Text = "Class", Look = TextLook.Title },
                        new Picture("Icon") { Sprite = Assets.Texture("icons/energy"), Size = new(32), Color = Look.Accent }, cost } },
                tier.Object,
                new Label("Explanation") { Look = TextLook.Caption, Align = Align.Left, Text =
                    "Strengths cost power, and weaknesses give some back. Classes for tier 0 are limited to 100 power. Higher tiers have no limit." },
                teamButton, Part("body", TM.N_("Looks"), menu => menu.OnLooksEditPressed()),
                Part("star", "Skills", menu => menu.OnSkillsEditPressed()), play,
            },
        }.WithCross().Add(new SpawnRoleEditorMenu { TeamImage = (Image)team, SpawnRoleCostText = cost, TierEditorMenu = tier,
            TeamEditorTemplate = Teams(), LooksEditorTemplate = Looks(), SkillsEditorTemplate = Skills() });
    }

    /// <summary>
    /// The icon is a file name without its folder: "body" loads "icons/body". The text is both the
    /// name of the object and its visible label.
    /// </summary>
    static PushButton Part(string icon, string text, Action<SpawnRoleEditorMenu> open) =>
        new PushButton(text) { Text = text, Icon = Assets.Texture("icons/" + icon), Height = 64, FlexibleWidth = 1 }.Calls(open);

    /// <summary>The power of the class, and the limit of its tier.</summary>
    static SpawnRoleTierEditorMenu Tier()
    {
        var (number, text) = (new Label("Tier") { Text = "", Plain = true, Look = TextLook.Number },
            new Label("Power") { Text = "", Plain = true, Look = TextLook.Number, Anchor = Anchor.Center });
        // The progress bar works on the Rect of this picture. The box around it has margins of 4,
        // so a bar 44 high leaves 36 for the filling.
        var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = Look.Accent.WithAlpha(0.55f), Radius = 12,
            KeepAspect = false };
        var bar = new ProgressBar { Bar = filling.Rect };
        var way = new Picture("Way") { Height = 44, FlexibleWidth = 1, Color = Look.Inset, Radius = 14, KeepAspect = false,
            Components = { bar }, Children = { new Box("Inside") { Anchor = Anchor.Fill, Margins = 4, Children = { filling } }, text } };
        var change = new PushButton("Tier") { Text = "Tier", Icon = Assets.Texture("icons/tier"), Height = 56,
            Children = { number } }.Calls<SpawnRoleTierEditorMenu>(menu => menu.SelectTier());
        return new Row("Tier") { Spacing = Look.Normal, FlexibleWidth = 1, Children = { change, way } }
            .Add(new SpawnRoleTierEditorMenu { CurrentTierNumberText = number, ProgressBarText = text, ProgressBar = bar,
                TierSettingsTemplate = Tiers() });
    }

    static SpawnRoleTierSettings Tiers()
    {
        var (row, settings) = (new Row("Tiers") { Spacing = Look.Normal }, new SpawnRoleTierSettings());
        // Both lists grow by one in each pass, so that the same index means the same tier in
        // TierButtons and TierSelectedEffectObjects.
        var (buttons, marks) = (new List<Button>(), new List<SceneObject>());
        foreach (var tier in Enum.GetValues<GamePassTier>())
        {
            var mark = Mark();
            marks.Add(mark);
            // Each pass has its own tier variable, so each button keeps its own tier. The search
            // goes up from the clicked button and finds the settings of the dialog around it.
            // Without any, the click does nothing.
            var button = new PushButton($"{(int)tier}") { Size = new(132, 132),
                OnClick = clicked => clicked.FindAbove<SpawnRoleTierSettings>()?.SelectTier(tier),
                Children = { new Label("Number") { Text = $"{(int)tier}", Plain = true, Look = TextLook.Title }, mark } };
            buttons.Add(button);
            row.Children.Add(button);
        }
        (settings.TierButtons, settings.TierSelectedEffectObjects) = ([.. buttons], [.. marks]);
        // The settings belong on the window, above the buttons, where FindAbove can reach them.
        return Dialog("RoleTier", TM.N_("Required tier"), Anchor.Center, row,
            new Label("Explanation") { Text = "Everybody has tier 0. Classes for higher tiers can be stronger.", Look = TextLook.Caption })
            .Add(settings);
    }

    internal static SpawnRoleTeamEditor Teams()
    {
        var (column, explanation) = (new Column("Teams") { Spacing = Look.Medium, Stretch = true, Width = Width },
            new Label("Explanation") { Text = "", Plain = true, Look = TextLook.Caption });
        var editor = new SpawnRoleTeamEditor { Explanation = explanation };
        // The buttons appear in the order of this list. QBTeam.None isn't in it and so gets no
        // button.
        foreach (var team in (QBTeam[])[QBTeam.Red, QBTeam.Blue, QBTeam.Yellow, QBTeam.Green])
        {
            var (name, mark) = (new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1 }, Mark());
            // The enum's name selects the file: QBTeam.Red loads "icons/team-red". Whoever renames
            // a team has to rename its picture too. The invariant conversion keeps the path
            // independent of the system language.
            var button = new PushButton($"{team}") { Icon = Assets.Texture($"icons/team-{team.ToString().ToLowerInvariant()}"), Height = 64,
                FlexibleWidth = 1, Children = { name, mark } }.Calls<SpawnRoleTeamButton>(choice => choice.Select());
            var choice = button.Add(new SpawnRoleTeamButton { Team = team, NameText = name, SelectedMark = mark });
            editor.TeamButtons.Add(choice);
            column.Children.Add(button);
        }
        return Dialog("RoleTeam", TM.N_("Who can be this class?"), Anchor.Left, column, explanation).Add(editor);
    }

    internal static SpawnRoleLooksEditorMenu Looks()
    {
        // The menu below needs the SpawnRolePreviewer that this view carries. If the view had
        // none, the menu would get null, because the exclamation mark checks nothing at run time.
        var avatar = RoleScreens.AvatarView(Width, 600);
        var change = Buttons.Accent("Choose another body").Calls<SpawnRoleLooksEditorMenu>(menu => menu.OnAvatarChangeButtonPressed());
        change.Icon = Assets.Texture("icons/body");
        return Dialog("RoleLooks", TM.N_("Looks"), Anchor.Left, avatar, change)
            .Add(new SpawnRoleLooksEditorMenu { SpawnRolePreviewer = avatar.Get<SpawnRolePreviewer>()!,
                AvatarSelectionTemplate = Bodies() });
    }

    internal static SpawnRoleAvatarSelectionMenu Bodies()
    {
        // The cells are as large as the body button below, and the width of the list counts four
        // cells and the three gaps between them, so these numbers have to change together. Two
        // rows take 680 plus a gap, which leaves less than 80 of the list's 760 for the third.
        var bodies = new Grid("Bodies") { Columns = 4, CellSize = new(220, 340), Spacing = new(Look.Normal) };
        // Shows a part of the third row, so that builders notice it.
        var list = new ScrollBox("List") { Size = new(4 * 220 + 3 * Look.Normal + 2 * Look.Small, 760), Items = { bodies } };
        var wheel = new Picture("Loading") { Sprite = Assets.Texture("icons/spinner"), Size = new(64),
            Components = { new RotateUIElement() } };
        var (avatar, mark) = (RoleScreens.AvatarView(200, 320), Pieces.Chosen());
        avatar.Anchor = Anchor.Center;
        var body = new PushButton("Body") { Size = new(220, 340), Padding = 0,
            Children = { mark, avatar } }.Calls<SpawnRoleAvatarSelectionElement>(element => element.OnSelected());
        var window = Dialog("RoleBodies", TM.N_("Choose a body"), Anchor.Center, wheel, list);
        // On wide screens, this is beside the editor.
        window.Position = new(2 * Look.Large, 0);
        // The body button isn't added to the window. It is only the template for the elements of
        // the grid, and the menu wants its component, not the button.
        return window.Add(new SpawnRoleAvatarSelectionMenu { AvatarElementContainer = bodies, LoadingWheel = wheel,
            AvatarSelectionElementTemplate = body.Add(new SpawnRoleAvatarSelectionElement {
                SpawnRolePreviewer = avatar.Get<SpawnRolePreviewer>()!, SelectedMark = mark }) });
    }

    internal static SpawnRoleSkillsEditor Skills()
    {
        var (list, containers, bubble) = (new ScrollBox("Skills") { Size = RoleScreens.SkillList }, new List<SceneObject>(),
            RoleScreens.Bubble(Look.Large, RoleScreens.SkillList.X - 2 * Look.Large));
        list.Content.Spacing = Look.Normal;
        // Each category gets a header with its own add button, and an empty column for its skills.
        // SkillsContainers therefore has the order of the enum's numbers.
        foreach (var category in Enum.GetValues<SkillCategory>())
        {
            var skills = new Column("Skills") { Spacing = Look.Small, Stretch = true };
            containers.Add(skills);
            var add = Buttons.Normal("Add a skill");
            (add.Icon, add.Height, add.OnClick) =
                (Assets.Texture("icons/plus"), 52, clicked => clicked.FindAbove<SpawnRoleSkillsEditor>()?.AddSkillPressed(category));
            list.Items.Add(new Column($"{category}") { Spacing = Look.Small, Stretch = true,
                Children = { new Row("Header") { Children = { new Label("Name") { Text = categories[(int)category], Look = TextLook.Header,
                    FlexibleWidth = 1 }, add } }, skills } });
        }
        var panel = Dialog("RoleSkills", "Skills", Anchor.Left, list);
        // A child of the panel and not of the list's content, so the bubble doesn't scroll away
        // with the skills.
        panel.Children.Add(bubble.Object);
        // The picker gets the same anchor and position as this dialog, so it takes the dialog's
        // place instead of a third one further right.
        var picker = RoleScreens.SkillPicker();
        (picker.Rect.Anchor, picker.Rect.AnchoredPosition) = (Anchor.Left, new(BesideEditor, 0));
        return panel.Add(new SpawnRoleSkillsEditor { SkillsContainers = [.. containers], SkillSettingTemplate = Skill(),
            SkillSelectionTemplate = picker, CantAddSkillInfoTextBubble = bubble });
    }

    static SkillSetting Skill()
    {
        var (icon, name, cost, info) = (RoleScreens.SkillIcon(44),
            new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1 },
            new Label("Cost") { Text = "", Plain = true, Look = TextLook.Number, Wraps = false }, RoleScreens.InfoButton());
        var (slider, field) = (new SliderBar("Slider") { FlexibleWidth = 1 },
            new TextField("Number") { Width = 84, CharacterLimit = 6, IsNumber = true });
        var remove = new PushButton("Remove") { Look = ButtonLook.Quiet, Size = new(40), Padding = 0,
            Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/delete"), Size = new(26),
                Color = Look.FaintText } } }.Calls<SkillSetting>(skill => skill.RemoveSkill());
        // The slider and the field have a row of their own, so that SkillSetting can handle them
        // together as ValueWidgets, apart from the header.
        var value = new Row("Value") { Spacing = Look.Medium, FlexibleWidth = 1, Children = { slider, field } };
        return new Column("Skill")
        {
            Spacing = Look.Small, Padding = new(Look.Medium, Look.Small), Stretch = true, FlexibleWidth = 1,
            Components = { new Image { Color = Look.Inset, Radius = Look.SmallRadius } },
            Children = { new Row("Header") { Spacing = Look.Small, FlexibleWidth = 1,
                Children = { icon.Object, name, Pieces.Icon("energy", size: 24), cost, info.Object, remove } }, value },
        }.Add(new SkillSetting { Icon = icon, NameText = name, SkillCostText = cost, InfoButton = info, ValueWidgets = value,
            Slider = slider, InputField = field });
    }

    /// <summary>
    /// Only windows on the left get a position here. Centered ones keep the position from
    /// Pieces.Window, and Bodies() then moves its own.
    /// </summary>
    static Panel Dialog(string name, string header, Anchor anchor, params ReadOnlySpan<SceneObject> contents)
    {
        var window = Pieces.Window(name, header, contents);
        (window.Anchor, window.Spacing) = (anchor, Look.Normal);
        if (anchor == Anchor.Left)
            window.Position = new(BesideEditor, 0);
        return window;
    }

    /// <summary>Marks the selected element.</summary>
    static Picture Mark() => new("Chosen") { Sprite = Assets.Texture("icons/confirm"), Size = new(32), Color = Look.Accent };
}
