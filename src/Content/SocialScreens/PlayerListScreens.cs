/*
 * Builds the object trees of the player lists, the popup about one player and the administrator's
 * tools, and connects them to the client components that drive them. SocialScreensContent takes
 * Button and Window in play and building alike, but Lists and Status only without touch. Window
 * extends the tree from Lists, which carries a team's list from List as a template, and that in
 * turn carries a row from Player. The flag canPress runs down this chain and decides between wide
 * rows with action buttons and narrower rows with mere signs. Nothing is cached, so each call
 * builds a fresh tree.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The list of players: a button with their number, and lists by team.</summary>
static class PlayerListScreens
{
    /// <summary>Two lists that are shown while a key is held leave room for the notifications beside them.</summary>
    const float ListWidth = 620, HeldListWidth = 512;

    /// <summary>
    /// PopupWidth also enters the offset that Lists computes, and RowHeight the list heights there,
    /// so a change here carries over to both.
    /// </summary>
    const float PopupWidth = 520, RowHeight = 52, BadgeSize = 36;

    /// <summary>
    /// The lambdas read QBPlayerContainer[1] only when they are called, so listing the samples
    /// needs no game, but preparing "Player" or "Administrator's tools" needs one with an entry for
    /// 1.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Players", () => Window(isTouch: false)), new("Players for fingers", () => Window(isTouch: true)),
        new("Way to the next level", Status, UIPushOption.None, static status =>
            status.Get<PlayerStatusPopup>()!.Initialize(new(2400, new() { Level = 3, PrevXP = 1000, NextXP = 12000 }))),
        new("Player", Popup, prepare: static popup =>
            popup.Get<PlayerSocialPopup>()!.Initialize(QBGameControllerBase.Game.QBPlayerContainer[1])),
        new("Administrator's tools", Tools, UIPushOption.Blocking,
            static tools => tools.Get<AdminToolController>()!.Initialize(QBGameControllerBase.Game.QBPlayerContainer[1])),
    ];

    /// <summary>In the upper right corner, above the kill notifications.</summary>
    internal static PushButton Button()
    {
        // With its pivot in the middle, the dot is centred on a point Look.Tiny inside the upper
        // right corner of the button.
        var (count, icon, dot) = (Pieces.Number(), Pieces.Icon("players"), Dot());
        (dot.Anchor, dot.Position) = (Anchor.TopRight with { Pivot = new(0.5f) }, new(-Look.Tiny));
        // The name of the key is looked up once, when the button is built. The cap starts hidden,
        // and PlayerListButton gets it as KeyHint.
        var key = Pieces.KeyCap(KeyNames.Of(PavuroControls.ShowPlayerWindow));
        key.SetActive(false);
        var button = new PushButton("Players")
        {
            Look = new(Look.Panel, Look.Text) { Edge = Look.TopLight }, Anchor = Anchor.TopRight, Position = new(-Look.Large),
            Padding = new(Look.Normal, 0), Children = { icon, count, key, dot },
        }.Calls<PlayerListButton>(players => players.CreatePlayerList());
        // The component needs the same count, icon, dot and key objects that are shown as
        // children. The click handler above names it only by type, so it can be set before the
        // component exists.
        button.Add(new PlayerListButton { PlayersCount = count, Icon = icon, Notification = dot, KeyHint = key });
        return button;
    }

    /// <summary>The lists with clickable rows. A click beside them closes the window.</summary>
    /// <param name="isTouch">Shows one team at a time, for small screens.</param>
    internal static Box Window(bool isTouch)
    {
        // The pivot is the lower right corner of the cross, so it stands Look.Small above the
        // column's upper right corner and covers no list.
        var close = Buttons.Close();
        (close.Look, close.Anchor, close.Position) = (ButtonLook.Normal, Anchor.TopRight with { Pivot = new(1, 0) }, new(0, Look.Small));
        // Below, Children[0] means the column "Lists". That holds only until the backdrop is added
        // and moved to the front, so steps that rely on it belong before that.
        var lists = Lists(canPress: true);
        if (isTouch)
        {
            var selector = new Row("Teams") { Spacing = Look.Medium };
            // Only the touch window sets Selector; the other window and the lists for a held key
            // leave it unset.
            lists.Get<PlayerLists>()!.Selector = selector.Add(new PlayerListSelector { TeamSelectButtonTemplate = Tab() });
            lists.Children[0].Children.Add(selector);
            // Puts the tabs above both rows of lists, because new children go to the end of the
            // column.
            selector.SiblingIndex = 0;
        }
        lists.Children[0].Children.Add(close);
        lists.ClosedBy(close);
        // The picture is invisible but still catches clicks over the whole area. A click pops the
        // nearest PopElement above it; where there is none, nothing happens.
        var beside = new Picture("Beside") { Anchor = Anchor.Fill, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true,
            Components = { new Button { IsForPointerOnly = true,
                OnClick = static clicked => clicked.FindAbove<PopElement>()?.Pop() } } };
        lists.Children.Add(beside);
        // As the first sibling it lies under the column, so rows and buttons get their clicks and
        // only the others reach it.
        beside.SiblingIndex = 0;
        return lists;
    }

    /// <param name="canPress">Whether rows can be clicked. Without this, there is rarely a pointer while the lists are visible.</param>
    internal static Box Lists(bool canPress = false)
    {
        // Both rows start empty. PlayerLists holds them as TopGrid and BottomGrid, beside the
        // template for a team's list.
        var (top, bottom) = (new Row("First") { Spacing = Look.Normal, Align = Align.Top },
            new Row("Others") { Spacing = Look.Normal, Align = Align.Top });
        // Heights come to 12 * 52 = 624 and 5 * 52 = 260. Aside is 260 plus half of Look.Large: as
        // far as a centred block must move for it and a popup beside it, with that gap, to be
        // centred together.
        return new("PlayerLists")
        {
            Anchor = Anchor.Fill,
            Components = { new PlayerLists { PlayerListTemplate = List(canPress), PlayerSocialPopupTemplate = Popup(), TopGrid = top,
                BottomGrid = bottom, ClosesPopup = canPress, Heights = (12 * RowHeight, 5 * RowHeight),
                Aside = (PopupWidth + Look.Large) / 2 } },
            // Below the standings.
            Children = { new Column("Lists") { Anchor = Anchor.Top, Position = new(0, -176), Spacing = Look.Normal, Align = Align.Center,
                Children = { top, bottom } } },
        };
    }

    /// <summary>The details of a player, beside the lists. Actions that are possible now are green.</summary>
    internal static Panel Popup()
    {
        // Badge and row share this height, so the row is exactly as high as the badge in it.
        const float BadgeHeight = 56;
        var (name, badge, crown, friend, away) = (Pieces.Name(TextLook.Title, 320), AccountPieces.LevelPicture(BadgeHeight),
            Pieces.Icon("crown"), new Label("Friend") { Text = "You are friends.", Color = Look.Confirm },
            new Label("Away") { Text = "Not in this game right now.", Color = Look.FaintText });
        // "Refuse" and "Withdraw request" both call OnFriendRequestCanceled, so a change to that
        // handler affects received and sent requests alike.
        var (add, accept, refuse, withdraw) =
            (Button(Buttons.Confirm("Add friend"), "friend-add", static popup => popup.OnAddFriendClicked()),
                Button(Buttons.Confirm("Accept friendship"), "friend-add", static popup => popup.OnAcceptFriendClicked()),
            Button(Buttons.Normal("Refuse"), "close", static popup => popup.OnFriendRequestCanceled()),
            Button(Buttons.Normal("Withdraw request"), "friend-add", static popup => popup.OnFriendRequestCanceled()));
        // As children of the button, the dots appear and vanish with it.
        withdraw.Children.Add(Waiting());
        var (profile, manage) = (Button(Buttons.Normal("View profile"), "player", static popup => popup.OnViewProfileClicked()),
            Button(Buttons.Normal("Manage player"), "settings", static popup => popup.OnOpenAdminController()));
        // The panel holds the elements for all states at once, even "Add friend" beside "Withdraw
        // request". PlayerSocialPopup gets them as fields, so a new conditional element has to be
        // both a child and a field.
        return new Panel("Player")
        {
            Anchor = Anchor.TopRight, Position = new(-58, -130), Width = PopupWidth, Look = PanelLook.Dialog, Spacing = Look.Medium,
            Align = Align.TopLeft,
            Components =
            {
                new PlayerSocialPopup
                {
                    // The "!" only silences the compiler: LevelPicture has to bring a
                    // LevelRequirementPanel, or Badge starts as null.
                    PlayerName = name, Badge = badge.Get<LevelRequirementPanel>()!, SubscriberFrame = crown, AddFriendButton = add,
                    AcceptFriendRequest = accept, Cancel = refuse, PendingFriendship = withdraw, IsFriendTextObject = friend,
                    IsAwayTextObject = away, ViewProfileButton = profile, ManageUserButton = manage, AdminToolsTemplate = Tools(),
                },
            },
            // If the player leaves, the buttons stay under the pointer.
            Children = { new Row("Who") { Spacing = Look.Medium, Height = BadgeHeight, Children = { badge, name, crown } }, friend, add,
                accept, refuse, withdraw, profile, manage, away },
        }.WithCross();

        // Within Popup, the name Button means this function, not the outer method without
        // parameters. What Wide returns is the object that both the component and the panel hold.
        static PushButton Button(PushButton button, string icon, Action<PlayerSocialPopup> action) =>
            LobbyScreens.Wide(button.Calls(action), icon);
    }

    /// <summary>
    /// Popup and State each build their own copy as AdminToolsTemplate, so a change here shows in
    /// the tools opened from either.
    /// </summary>
    static Panel Tools()
    {
        const float Width = 760;
        // The controller knows "usual" as PresetBansDropdown and "unit" as BanDurationMultiplier.
        // Neither chooser gets its options here.
        var (name, usual, unit) = (Pieces.Name(TextLook.Title, 600), new Chooser("Usual") { FlexibleWidth = 1 },
            new Chooser("Unit") { Width = 240 });
        // Six characters allow at most 999999 of the chosen unit. The reason may be as long as
        // ChatText.MaxCharacters permits.
        var (duration, reason) = (new TextField("Duration") { Content = FieldContent.Integer, CharacterLimit = 6, Width = 140 },
            new TextField("Reason") { Placeholder = "Reason", CharacterLimit = ChatText.MaxCharacters, FlexibleWidth = 1 });
        // The controller gets this button as OwnerKickButton. The button labelled "Kick" is a
        // different one and is not handed over.
        var revoke = Buttons.Warning("Revoke edit rights").Calls<AdminToolController>(static tools => tools.OnRevokeEditRightsClicked());
        // The row contains all three fields for the length, so BanTools covers them with two
        // entries, the row and the button. The reason and "Kick" stay outside it.
        var (length, ban) = (new Row("Ban") { Spacing = Look.Medium, FlexibleWidth = 1, Children = { usual, duration, unit } },
            Buttons.Warning("Ban").Calls<AdminToolController>(static tools => tools.OnBanClicked()));
        return new Panel("Tools")
        {
            Anchor = Anchor.Center, Width = Width, Look = PanelLook.Dialog, Spacing = Look.Normal, Align = Align.TopLeft,
            Components =
            {
                new AdminToolController { PlayerName = name, PresetBansDropdown = usual, BanDurationMultiplier = unit, Duration = duration,
                    Reason = reason, BanTools = [length, ban], OwnerKickButton = revoke },
            },
            Children =
            {
                name, length, reason,
                new Row("Deeds") { Spacing = Look.Medium,
                    Children = { ban, Buttons.Normal("Kick").Calls<AdminToolController>(static tools => tools.OnKickClicked()), revoke } },
            },
        }.WithCross();
    }

    /// <summary>
    /// Returns the component rather than its panel, since PlayerListTemplate takes a PlayerList.
    /// </summary>
    static PlayerList List(bool canPress)
    {
        // The list for a held key is 620 - 512 = 108 narrower, so the team's name gets 208 instead
        // of 300 and the count, icons and score still find room in the line.
        var (image, name, count, score, icons) =
            (Pieces.Icon("team", Look.Text), Pieces.Name(TextLook.Header, canPress ? 300 : 208), Caption(), Pieces.Number(),
                RoundNotices.ScoreIcons());
        // In its line, the spacer keeps icons and score at the right end, however long the team's
        // name is.
        var tab = new Panel("Team") { Look = PanelLook.Inset, FlexibleWidth = 1, Padding = new(Look.Normal, Look.Small) };
        tab.Children.Add(new Row("Line") { FlexibleWidth = 1, Spacing = Look.Medium,
            Children = { image, name, Pieces.Icon("player", Look.Text, 24), count, new Spacer(), icons, score } });
        // A template has no rows yet, so the box starts without height. PlayerList gets it as
        // ScrollView.
        var players = new ScrollBox("Players") { FlexibleWidth = 1, Height = 0 };
        // The heights in Lists don't include these gaps: twelve rows have eleven of them on top of
        // their 624.
        players.Content.Spacing = Look.Tiny;
        // Leaves room for a scroll bar beside the rows.
        var list = new Panel("List")
        {
            Width = canPress ? ListWidth : HeldListWidth, Padding = new(Look.Normal, 0, Look.Small, Look.Small),
            Spacing = Look.Small,
            Children = { new Row("Top") { FlexibleWidth = 1, Padding = new(0, Look.Normal, 0, 0), Children = { tab } }, players },
        };
        return list.Add(new PlayerList
        {
            TeamTab = tab, TeamImage = image, TeamName = name, PlayerCount = count, Score = score,
            WinningConditionIcons = icons.Get<ScoreIcons>()!, PlayerElementTemplate = Player(canPress), ScrollView = players,
        });
    }

    /// <summary>Selects a team where only one is visible at a time.</summary>
    static PlayerListSelectorButton Tab()
    {
        // The two numbers look alike, and only the icon before each tells the count from the
        // score, so icons and numbers must keep their order as children.
        var (team, count, score) = (Pieces.Icon("team", Look.Text), Pieces.Number(), Pieces.Number());
        var tab = new PushButton("Team") { Look = ButtonLook.Normal, Padding = new(Look.Normal, 0), MinWidth = 0,
            Children = { team, Pieces.Icon("player", Look.Text, 24), count, Pieces.Icon("kills", Look.Text, 24), score } };
        // ButtonImage is the tab's own background, while TeamImage is the icon inside it.
        return tab.Add(new PlayerListSelectorButton { Button = tab, ButtonImage = tab.Get<Image>()!, TeamImage = team, PlayerCount = count,
            Score = score });
    }

    /// <summary>The player's own progress, below the lists while their key is held.</summary>
    internal static Panel Status()
    {
        // Bar yields a pair: the first part is the element placed in the row, the second is what
        // PlayerStatusPopup gets as ProgressBar.
        var ((way, bar), text) = (AccountPieces.Bar(12, AccountPieces.Experience, width: 320), Pieces.Number());
        return new("Status")
        {
            Anchor = Anchor.Bottom, Position = new(0, 160), Look = PanelLook.Bar, Padding = new(Look.Large, Look.Small),
            Components = { new PlayerStatusPopup { XPProgress = text, ProgressBar = bar } },
            Children = { new Row("Line") { Spacing = Look.Normal, Children = { text, way } } },
        };
    }

    static PlayerElement Player(bool canPress)
    {
        var (rank, badge, name, crown, dots, dot, score) = (Caption(), AccountPieces.LevelPicture(BadgeSize),
            Pieces.Name(TextLook.Body, 220), Pieces.Icon("crown", size: 28), Pieces.Icon("more", Look.FaintText, 28), Dot(),
            Pieces.Number());
        (rank.Width, rank.Align) = (32, Align.Right);
        // Of the default colours only Disabled is replaced. White goes together with the
        // DisabledAlpha below, so both have to stay for a disabled row to look like the others.
        var row = new PushButton("Player")
        {
            Look = new(Look.Inset, Look.Text) { Edge = Color.Clear, Colors = ButtonColors.Default with { Disabled = Color.White } },
            Height = RowHeight, FlexibleWidth = 1, Padding = new(Look.Small, Look.Normal, 0, 0), Spacing = Look.Medium, Align = Align.Left,
            Children = { rank, badge, name, crown, new Spacer(), dots, dot, score },
        }.Calls<PlayerElement>(player => player.OnPlayerClicked());
        // Players that can't be clicked aren't dimmed.
        ((Button)row).DisabledAlpha = 1;
        // Exactly one of these gets set: state where rows can be clicked, signs elsewhere.
        // PlayerElement receives both, so whatever reads them has to expect null.
        PlayerElementState? state = null;
        PlayerElementStateHold? signs = null;
        if (canPress)
        {
            // The score must already be in the row, because State appends five buttons behind it
            // and then moves it back to the end: eight children become thirteen, the score last.
            state = State(row, score);
        }
        else
        {
            var (pending, own) = (Pieces.Icon("friend-add", Look.FaintText, 28), Pieces.Icon("player", size: 28));
            signs = row.Add(new PlayerElementStateHold { PendingFriendship = pending, LocalPlayerImage = own });
            // Each sign is appended and then moved right after the name, so the second pushes the
            // first along. The order becomes name, own, pending, crown.
            foreach (var sign in (SceneObject[])[pending, own])
            {
                row.Children.Add(sign);
                // Behind the name.
                sign.SiblingIndex = name.SiblingIndex + 1;
            }
        }
        // Comes last because it needs State or Signs. The row serves as the button of the element,
        // and its image as the background.
        return row.Add(new PlayerElement
        {
            State = state, Signs = signs,
            Rank = rank, Badge = badge.Get<LevelRequirementPanel>()!, PlayerName = name, Score = score, MemberUI = crown, DotsImage = dots,
            IncomingFriendRequestRedDot = dot, PlayerNameAndScoreButton = row, Background = row.Get<Image>()!,
        });
    }

    /// <summary>The possible actions for a player, at the end of the row.</summary>
    static PlayerElementState State(PushButton row, SceneObject score)
    {
        // "Add friend" and "Withdraw request" share an icon; the fainter colour marks the request
        // already sent.
        var (add, withdraw, accept, refuse, manage) = (Small("friend-add", "Add friend", Look.Text),
            Small("friend-add", "Withdraw request", Look.FaintText), Small("confirm", "Accept friendship", Look.Confirm),
            Small("close", "Refuse", Look.Text), Small("settings", "Manage player", Look.Text));
        // If both players ask at the same moment, "Accept" replaces "Add friend" below the pointer.
        foreach (var button in (PushButton[])[add, withdraw, refuse, accept, manage])
            row.Children.Add(button);
        // Keeps all scores in one column.
        score.SiblingIndex = int.MaxValue;
        // Unlike in Popup, no click handlers are attached here; the component gets the buttons
        // themselves.
        return row.Add(new PlayerElementState { RequestFriendship = add, PendingFriendship = withdraw, AcceptFriendRequest = accept,
            Cancel = refuse, ManageUserButton = manage, AdminToolsTemplate = Tools() });

        // The text is only the object's name and its tooltip, as the button shows just an icon. A
        // height of 44 in a row of 52 leaves 4 above and below.
        static PushButton Small(string icon, string text, Color color) => new(text)
        {
            Look = ButtonLook.Quiet, Height = 44, MinWidth = 0, Padding = Look.Small, Components = { new ToolTip { Text = text } },
            Children = { Pieces.Icon(icon, color, 28) },
        };
    }

    /// <summary>Animated dots: waiting for a response.</summary>
    static Box Waiting()
    {
        // The distance from dot to dot, not the drawn size: a dot is 6 wide and a gap of 4
        // follows. The 4 in Spacing and the 4 in the loop must stay equal.
        const float DotSize = 10;
        const int Dots = 3;
        // The offset of 30 cancels the mask's -30, so the dots stand at 0 to 26 in the outer box
        // while the mask shows -30 to 0. At first none is visible.
        var all = new Row("Dots") { Anchor = Anchor.Left, Position = new(Dots * DotSize, 0), Spacing = 4 };
        for (int i = 0; i < Dots; i++)
            all.Children.Add(new Picture("Dot") { Size = new(DotSize - 4), Radius = 3, Color = Look.Text });
        var mask = new Box("Mask") { Anchor = Anchor.Left, Position = new(-Dots * DotSize, 0), Size = new(Dots * DotSize, DotSize),
            Components = { new Mask() }, Children = { all } };
        // Moving the mask right by 10 and the row left by 10 inside it uncovers one more dot
        // without shifting any; three such steps show them all.
        return new("Waiting")
        {
            Size = new(Dots * DotSize, DotSize), Children = { mask },
            Components = { new PendingFriendRequestAnimation { Mask = mask.Rect, Image = all.Rect, MoveAmount = DotSize,
                DotAmount = Dots } },
        };
    }

    /// <summary>Marks requests that wait for a response.</summary>
    static Picture Dot() => new("Dot") { Size = new(20), Radius = 10, Color = Look.Warning };

    /// <summary>
    /// Stays empty until the component that holds it writes a number, such as a player's rank or a
    /// team's count.
    /// </summary>
    static Label Caption() => new("Number") { Text = "", Plain = true, Look = TextLook.Caption };
}
