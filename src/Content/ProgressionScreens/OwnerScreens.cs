/*
 * Builds the windows in which game owners set up tiers, boosters and rules and look at their
 * earnings. AddTo adds the button that opens the set-up menu and registers all windows. The menu's
 * cards lead on to the larger windows. Most windows are made by Window, which puts the controlling
 * component on the root panel; buttons inside then reach it through Calls when clicked. The
 * components get references to the labels, rows and sliders created here and fill them later, so
 * many texts and lists start empty. The order of shareColors links earnings, tiers and their
 * colors.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The settings for game owners: what players get for crystals and gold, and how much gold they have spent.</summary>
static class OwnerScreens
{
    /// <summary>
    /// The cards of the set-up menu are all 440 by 180, whatever they contain, so a longer state
    /// needs a larger height here. BoostWidth also limits the text on a booster card.
    /// </summary>
    const float CardWidth = 440, CardHeight = 180, BoostWidth = 196;

    /// <summary>The colors of the earnings from boosters and from the tiers.</summary>
    static readonly Color[] shareColors = [Look.Confirm, .. TierPieces.Colors];

    /// <summary>
    /// The earnings sample ignores the window it is given and sends its report through the manager.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Game set-up", Setup, UIPushOption.Blocking),
        new("Earnings", Earnings, UIPushOption.Blocking, _ => GamePassesProjectEarningsManager.UpdateProjectEarningReport(SomeEarnings())),
        new("Tiers of a game", Tiers, UIPushOption.Blocking), new("No tiers yet", NoTiers, UIPushOption.Blocking),
    ];

    internal static void AddTo(EditModeScreens screens)
    {
        // The lambda looks for the GameSetupButton only when clicked, so it may be added to the
        // button after this call.
        var button = EditScreens.Button("settings", TM.N_("Set up the game: tiers, boosters, earnings"),
            clicked => clicked.Get<GameSetupButton>()!.ShowGameSetupMenu());
        button.Add(new GameSetupButton());
        screens.WorldTools.Add(button, at: 95);
        // These three are small dialogs, so the window they were opened from stays visible behind
        // them.
        foreach (var window in (SceneObject[])[Setup(), TierReward(), NoTiers()])
            screens.AddWindow(window, UIPushOption.Blocking);
        // These hide all other windows, because those behind them are as large.
        foreach (var window in (SceneObject[])[Boosters(), Earnings(), Tiers()])
            screens.AddWindow(window, UIPushOption.Blocking | UIPushOption.HideAll);
    }

    /// <summary>
    /// Example revenue for the sample: 420 from boosters and 235 + 345 + 234 from the tiers, which
    /// makes 1234 in total. It takes the profile of the local player, so it needs one to exist.
    /// </summary>
    static ProjectEarningsReport SomeEarnings()
    {
        var (report, makers) = (new ProjectEarningsReport(),
            new Dictionary<int, bool> { [QBGameControllerBase.LocalPlayer.ProfileID] = false });
        report.AddGameBoosterGoldRevenue(420, 0, GameBoosterSettingType.Speed, makers);
        report.AddTierGoldRevenue(235, 0, GamePassTier.Tier1, makers);
        report.AddTierGoldRevenue(345, 0, GamePassTier.Tier2, makers);
        report.AddTierGoldRevenue(234, 0, GamePassTier.Tier3, makers);
        return report;
    }

    /// <summary>A card for each feature, with its current state.</summary>
    static Panel Setup()
    {
        // The emblems and the note are alternatives for one card. Both are built, and the menu
        // gets them as ActiveTiers and InactiveTiers to show the one that fits. Boosts and their
        // note work the same way.
        var (tiers, noTiers) = (new Row("Tiers") { Spacing = Look.Medium }, Note(TM.N_("Place crystals to give your game tiers.")));
        // Counts in numbers and casts them, so it relies on the tiers having the values 1 to 3.
        for (int tier = 1; tier <= 3; tier++)
        {
            var emblem = TierPieces.Emblem(56);
            emblem.Show((GamePassTier)tier);
            tiers.Children.Add(emblem.Object);
        }
        // The row of boosts stays empty here. The menu has the row and an icon as a template, from
        // which it can add one per boost.
        var (boosts, noBoosts, earned) = (new Row("Offered") { Spacing = Look.Medium }, Note(TM.N_("None on offer yet.")),
            new Label("Earned") { Text = "", Plain = true, Look = TextLook.Title });
        var revival = new Switch("Revival") { Text = "Players can revive where they died" };
        var cards = new Grid("Matters") { Columns = 2, CellSize = new(CardWidth, CardHeight), Spacing = new(Look.Normal) };
        // Kept in a variable, because the menu needs the whole card as well as the emblems within
        // it.
        var aboutTiers = Matter("tier", TM.N_("Tiers"), menu => menu.ShowTiers(), tiers, noTiers);
        cards.Children.Add(aboutTiers);
        cards.Children.Add(Matter("booster", TM.N_("Boosters"), menu => menu.ShowBoosters(), boosts, noBoosts));
        cards.Children.Add(Matter("earnings", TM.N_("Earnings"), menu => menu.ShowEarnings(),
            new Row("Gold") { Spacing = Look.Medium, Children = { Pieces.Icon("gold", size: 44), earned } }));
        // No details to open: the switch is on the card itself, so the card must not be a button
        // that takes its clicks.
        cards.Children.Add(Matter("settings", TM.N_("Rules"), null, revival));
        return Window("Setup", TM.N_("My game"), new GameSetupMenu
        {
            Tiers = aboutTiers, ActiveTiers = tiers, InactiveTiers = noTiers, Earnings = earned,
            BoostTemplate = BoostScreens.Icon(44, Look.Text).Object,
            Boosts = boosts, NoBoosts = noBoosts, Revival = revival,
        }, cards);
    }

    /// <param name="open">Opens the details. Null if the card shows everything.</param>
    static SceneObject Matter(string icon, string title, Action<GameSetupMenu>? open, params ReadOnlySpan<SceneObject> state)
    {
        // The title takes all free width, which pushes an arrow added behind it to the right end
        // of the card.
        var head = new Row("Head")
        {
            Spacing = Look.Medium, FlexibleWidth = 1,
            Children = { Pieces.Icon(icon, size: 36), new Label("Title") { Text = title, Look = TextLook.Header, FlexibleWidth = 1 } },
        };
        var content = new Column("Content") { Anchor = Anchor.Fill, Padding = Look.Normal, Spacing = Look.Large, Align = Align.TopLeft,
            Children = { head } };
        // Adds the parts in the order given, below the head. Alternatives such as emblems and note
        // are passed together, and the menu decides which is active.
        foreach (var part in state)
            content.Children.Add(part);
        // A card without details becomes a plain inset panel, with neither arrow nor click.
        if (open is null)
            return new Panel(title) { Look = PanelLook.Inset, Children = { content } };
        head.Children.Add(Pieces.Icon("next", Look.FaintText, size: 28));
        // The action runs on the GameSetupMenu, which Window puts on the panel around the cards. A
        // card outside such a window would have no menu to call.
        return new PushButton(title) { Children = { content } }.Calls(open);
    }

    static SceneObject Boosters()
    {
        // Starts empty. BoostEditMenu gets it as Content, along with one card as the template for
        // its items.
        var content = new Row("Boosters") { Spacing = Look.Medium, Align = Align.Top, Stretch = true };
        var note = new Label("Note") { Text = "", Plain = true, Look = TextLook.Caption };
        var tryOut = Buttons.Normal("Try them out").Calls<SharedWindows>(windows => windows.Open<BoostWindow>());
        tryOut.Icon = Assets.Texture("icons/play");
        return Window("SetUpBoosters", TM.N_("Boosters for your players"),
            new BoostEditMenu { ItemTemplate = BoosterCard(), Content = content, Note = note, TryOutButton = tryOut }, content,
            new Row("Next") { Spacing = Look.Large, Children = { note, tryOut } });
    }

    static SceneObject BoosterCard()
    {
        var (icon, text, price, earned) = (BoostScreens.Icon(64, Look.Text),
            new Label("Text") { Text = "", Look = TextLook.Caption, Color = Look.Text, Align = Align.Center,
                Width = BoostWidth - 2 * Look.Medium, Height = 60 },
            Pieces.Number(), new Label("Earned") { Text = "", Plain = true, Look = TextLook.Caption });
        // The group is put only on the column with icon, description and price. Fading it for a
        // booster that isn't on offer leaves the earnings, the edit button and the switch as they
        // are, so the booster can be offered again.
        var (offered, group) = (new Switch("Offered") { Text = "On offer" }, new CanvasGroup());
        // Without a minimum width, the button fits a card that is only 196 wide, and the flexible
        // width makes it fill what the padding leaves.
        var edit = Buttons.Normal("Change").Calls<BoostEditMenuItem>(item => item.Edit());
        (edit.MinWidth, edit.FlexibleWidth, edit.Padding) = (0, 1, Look.Small);
        // Add returns the BoostEditMenuItem, so Object is needed to get back to the panel. The
        // editor is built here too and goes into the item as its popup.
        return new Panel("Booster")
        {
            Look = PanelLook.Inset, Width = BoostWidth, Spacing = Look.Medium, Padding = new(Look.Medium, Look.Normal),
            Children =
            {
                new Column("Booster")
                {
                    Spacing = Look.Medium, Align = Align.Center, Components = { group },
                    Children = { icon.Object, text, AccountPieces.Gold(price) },
                },
                new Row("Earnings") { Spacing = Look.Small, Children = { Pieces.Icon("earnings", Look.FaintText, size: 22), earned } },
                edit, offered,
            },
        }.Add(new BoostEditMenuItem { Picture = icon, Description = text, Price = price, Earnings = earned, Offered = offered,
            Group = group, EditPopup = BoosterEditor() }).Object;
    }

    /// <summary>
    /// Only Done calls Confirm. Cancel just closes the dialog, so values changed on the sliders
    /// aren't confirmed.
    /// </summary>
    static SceneObject BoosterEditor()
    {
        var (icon, header, strength, price) = (BoostScreens.Icon(96, Look.Text), new Label("Header") { Text = "", Look = TextLook.Title },
            SettingsScreens.Number(), SettingsScreens.Number());
        var (done, no) = (Buttons.Accent("Done").Calls<BoostEditPopup>(popup => popup.Confirm()), Buttons.Cancel("Cancel"));
        return new Panel("EditBooster")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { new BoostEditPopup { Picture = icon, Header = header, StrengthSlider = strength, PriceSlider = price } },
            Children = { header, icon.Object, strength.Object, price.Object,
                new Row("Answers") { Spacing = Look.Normal, Children = { done, no } } },
        }.ClosedBy(no);
    }

    static SceneObject Earnings()
    {
        const float Size = 420, RowWidth = 480;
        var total = new Label("Total") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 56 };
        var menu = new GameEarningsMenu { Total = total };
        var (pie, rows) = (new Box("Pie") { Size = new(Size) },
            new Column("Shares") { Width = RowWidth + 40, Spacing = Look.Normal, Align = Align.Left });
        // Each share gets a segment, a text, an amount and a row, added to the menu's four lists
        // in the same pass. The lists must stay parallel: index 0 is the boosters, followed by the
        // tiers in the order of their colors. A further color in shareColors would add a further
        // share.
        for (int i = 0; i < shareColors.Length; i++)
        {
            // All segments are full circles in the same place, and their radial fill decides which
            // part of the ring each one covers. A border of 96 on a size of 420 leaves a hole of
            // 420 - 2 * 96 = 228 for the total.
            var segment = new Picture($"Segment {i}") { Anchor = Anchor.Center, Size = new(Size), Radius = Size / 2, BorderWidth = 96,
                Color = Color.Clear, EdgeColor = shareColors[i], Fill = FillKind.Radial };
            var (text, amount) = (new Label("Text") { Text = "", FlexibleWidth = 1 }, Pieces.Number());
            // Hidden at first, so the row shows only its text until the amount is activated.
            amount.ActiveSelf = false;
            // The row has an image that receives the pointer, so its whole area reacts and not
            // just the text. EarningsShare tells by its number which share the row stands for.
            var row = new Row($"Share {i}")
            {
                Width = RowWidth, Height = 72, Padding = new(Look.Normal, Look.Small), Spacing = Look.Medium,
                Components = { new Image { Color = Look.Inset, Radius = Look.SmallRadius, ReceivesPointer = true },
                    new EarningsShare { Share = i } },
                Children = { new Picture("Color") { Size = new(28), Radius = Look.SmallRadius, Color = shareColors[i] }, text, amount },
            };
            pie.Children.Add(segment);
            rows.Children.Add(row);
            menu.Segments.Add(segment);
            menu.ShareTexts.Add(text);
            menu.Amounts.Add(amount);
            menu.Rows.Add(row.Rect);
        }
        // Added after the segments, so it is drawn over them.
        pie.Children.Add(new Column("Middle") { Anchor = Anchor.Center, Align = Align.Center,
            Children = { Pieces.Icon("gold", size: 56), total, new Label("What") { Text = "gold earned", Look = TextLook.Caption } } });
        var kept = new Label("Kept") { Text = "", Look = TextLook.Caption, MaxWidth = 2 * RowWidth, Align = Align.Center };
        kept.Add(new KeptShareText { Text = kept });
        return Window("Earnings", TM.N_("Earnings"), menu, new Row("Content") { Spacing = Look.Huge, Children = { pie, rows } }, kept);
    }

    static SceneObject Tiers()
    {
        var tiers = new Row("Tiers") { Spacing = Look.Normal };
        // Includes Tier3. The tier's value is also the index of its color, which fits because
        // index 0 of shareColors belongs to the boosters.
        for (var tier = GamePassTier.Tier1; tier <= GamePassTier.Tier3; tier++)
        {
            // A frame without filling, over the whole card. Its group lets TierSummary show or
            // fade the frame alone.
            var outline = new Picture("Outline")
            {
                Anchor = Anchor.Fill, Color = Color.Clear, Radius = Look.Radius, BorderWidth = 3, EdgeColor = shareColors[(int)tier],
                KeepAspect = false, Components = { new CanvasGroup() },
            };
            var (emblem, reward, members) = (TierPieces.Emblem(128), new Label("Reward") { Text = "", Look = TextLook.Header },
                new Label("Members") { Text = "", Look = TextLook.Caption });
            emblem.Show(tier);
            // A button inside a button: this one edits the reward, while a click elsewhere on the
            // card shows the tier. Both calls go to the TierSummary on the card.
            var edit = Buttons.Normal("Change").Calls<TierSummary>(summary => summary.EditReward());
            var content = new Column("Content")
            {
                Anchor = Anchor.Fill, Padding = Look.Large, Spacing = Look.Medium, Align = Align.Center,
                Children = { emblem.Object, reward, members, edit },
            };
            tiers.Children.Add(new PushButton($"{tier}")
            {
                Look = new(Look.Inset, Look.Text), Size = new(300, 340),
                Components = { new TierSummary { Tier = tier, Outline = outline.Get<CanvasGroup>()!, Reward = reward,
                    MemberReward = members } },
                Children = { outline, content },
            }.Calls<TierSummary>(summary => summary.ShowTier()));
        }
        return Window("TierOverview", TM.N_("Tier rewards"), new TierOverview(), tiers, HighScoreScreens.Opener(hasRoom: true));
    }

    static SceneObject TierReward()
    {
        // The note starts empty, because the text depends on the chosen reward. TierRewardOption
        // gets it as MemberReward.
        var (header, slider, members) = (new Label("Header") { Text = "", Look = TextLook.Title }, SettingsScreens.Number(), Note(""));
        var (done, no) = (Buttons.Accent("Done").Calls<TierRewardOption>(option => option.Confirm()), Buttons.Cancel("Cancel"));
        // Built without Window, since its header is a label that the component fills. It has no
        // cross either; Cancel closes it.
        return new Panel("TierReward")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { new TierRewardOption { Header = header, Slider = slider, MemberReward = members } },
            Children = { header, slider.Object, members, new Row("Answers") { Spacing = Look.Normal, Children = { done, no } } },
        }.ClosedBy(no);
    }

    static SceneObject NoTiers()
    {
        // CrystalShortcut is on the window, not on this button, so the call works only from inside
        // the window.
        var get = Buttons.Accent("Get crystals").Calls<CrystalShortcut>(shortcut => shortcut.GetCrystals());
        get.Icon = Assets.Texture("icons/crystal");
        var text = new Label("Text") { Text =
            "Players unlock tiers by collecting crystals in your game. Each tier can unlock doors, classes and items.",
            Align = Align.Center, MaxWidth = 640 };
        return Window("NoTiers", TM.N_("Tiers need crystals"), new CrystalShortcut(), Pieces.Icon("crystal", size: 112), text, get);
    }

    static Label Note(string text) => new("Note") { Text = text, Look = TextLook.Caption };

    /// <summary>
    /// Puts the component on the root, so that each button in the content can find it above itself.
    /// The title comes first, then the content in the order given, and the cross is added last.
    /// </summary>
    static Panel Window(string name, string title, PopElement component, params ReadOnlySpan<SceneObject> content)
    {
        var window = new Panel(name)
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Components = { component },
            Children = { Pieces.Title(title) },
        };
        foreach (var part in content)
            window.Children.Add(part);
        return window.WithCross();
    }
}
