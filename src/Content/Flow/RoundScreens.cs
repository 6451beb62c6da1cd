using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>What leads into a round and out of it: teams, what the game is about, who leads, who has won.</summary>
static class RoundScreens
{
    const float Width = 760;

    const int BoardRows = 5;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Teams", Teams, UIPushOption.Blocking), new("Briefing", () => Briefing(), UIPushOption.Blocking),
        new("Run", () => RunResult(), UIPushOption.None, run => run.Get<TimeAttackFlagResult>()!.Initialize(61_234, static () => { })),
    ];

    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Teams());
        screens.AddWindow(Briefing(screens.IsTouch));
        var change = LobbyScreens.Wide(Buttons.Normal("Change team").Calls<TeamMenuButton>(button => button.ShowTeamMenu()), "team");
        change.Add(new TeamMenuButton());
        change.Add(new SetButtonStyleToTeamColor());
        screens.MenuButtons.Add(change, at: 30);
        screens.Main.Add(Runs(screens.IsTouch), at: 20);
        screens.Main.Add(Debriefing(), at: 100);
    }

    static Panel Teams()
    {
        var (teams, back) = (new Column("Teams") { Spacing = Look.Medium, Stretch = true, FlexibleWidth = 1 }, Back());
        return new("TeamMenu")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Width = Width,
            Components = { new TeamMenu { TeamButtonTemplate = Team(), Layout = teams, BackButton = back },
                new BackButtonHandler { InvokedButton = back } },
            Children = { new Label("Header") { Text = "Choose your team", Look = TextLook.Title }, teams, back },
        };
    }

    static PushButton Team()
    {
        var (name, players, friends) =
            (new Label("Name") { Text = "", Plain = true, Look = TextLook.Header, FlexibleWidth = 1, MaxWidth = 460,
                Components = { new AddDotsToTruncatedText() } }, Pieces.Number(), Pieces.Number());
        var withFriends = new Row("Friends") { Spacing = Look.Small, Children = { Pieces.Icon("friend", Look.Text), friends } };
        var button = new PushButton("Team") { Height = 84, FlexibleWidth = 1, Spacing = Look.Normal,
            Children = { name, withFriends, Pieces.Icon("players", Look.Text), players } };
        button.Add(new TeamSelectButton { Button = button, TeamName = name, PlayerCount = players, FriendCount = friends,
            Friends = withFriends });
        return button;
    }

    /// <param name="touch">For fingers, which need no cursor.</param>
    static Panel Briefing(bool touch = false)
    {
        var (header, images, back) = (new Label("Header") { Text = "", Look = TextLook.Title }, RoundNotices.ScoreIcons(), Back());
        var others = new Label("Others") { Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Accent, Align = Align.Centre };
        foreach (var icon in images.Children)
            icon.Rect.Size = new(96);
        var (best, standing) = (Pieces.Number(), Standing());
        var bestTime = new Row("BestTime") { Spacing = Look.Medium,
            Children = { Pieces.Icon("trophy"), new Label { Text = "Best time", Look = TextLook.Caption }, best } };
        var boards = new Column("Boards") { Stretch = true, FlexibleWidth = 1, Components = { Boards() } };
        var own = OwnRow();
        var (play, button) = Play(TM.N_("Play"), touch);
        back.Height = 72;
        return new("Briefing")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Width = Width, Spacing = Look.Normal,
            Components =
            {
                new WinningConditionBriefing
                {
                    Header = header, OtherGoals = others, Images = images.Get<ScoreIcons>(),
                    WinningConditions = [.. standing.Children.Select(static own => own.Get<WinningConditionBase>()!)],
                    BestTime = bestTime, FlagScoreText = best, ScoreBoardController = boards.Get<ScoreBoardController>(),
                    LocalPlayerScore = own.Get<LocalPlayerScore>(), PlayButton = button,
                },
                new BackButtonHandler { InvokedButton = back },
            },
            Children = { images, header, others, standing, bestTime, boards, own,
                new Row("Buttons") { Spacing = Look.Normal, Children = { play, back } } },
        };
    }

    /// <summary>For each game how the player stands in it; the time of the round comes to stand below.</summary>
    static Column Standing()
    {
        var time = Pieces.Number();
        var (roundTime, timeBar) = Bar("#5BC8F5", Pieces.Icon("time", Look.Text), time);
        roundTime.Components.Add(new RoundTimer { TimeLeftText = time, ProgressBar = timeBar });
        var (run, ownTime) = (new Row("Run") { Spacing = Look.Medium }, Pieces.Number());
        run.Children.Add(Pieces.Icon("flag"));
        run.Children.Add(new Label { Text = "Your time", Look = TextLook.Caption });
        run.Children.Add(ownTime);
        return new("Standing")
        {
            Spacing = Look.Normal, Align = Align.Centre,
            Children =
            {
                new Row("None") { Components = { new NoWinningCondition { RoundTimerTemplate = roundTime } } },
                Limit(new KillLimitWinningCondition()), Limit(new OculusKillLimitWinningCondition()),
                Limit(new CollectiblesWinningCondition()),
                new Row("Flag") { Components = { new FlagWinningCondition { Graphics = run, Score = ownTime,
                    RoundTimerTemplate = roundTime } }, Children = { run } },
            },
        };

        Row Limit<T>(LimitWinningCondition<T> own) where T : WinningCondition
        {
            var score = Pieces.Number();
            var (progress, bar) = Bar(Look.Accent, score);
            (own.Progress, own.ProgressBar, own.RoundTimerTemplate) = (score, bar, roundTime);
            progress.Components.Add(own);
            return progress;
        }
    }

    /// <summary>Waits among the screens of play until somebody reaches the flag.</summary>
    static Box Runs(bool touch) =>
        new("Runs") { Anchor = Anchor.Fill, Components = { new TimeAttackFlagDebriefing { ResultTemplate = RunResult(touch) } } };

    static Panel RunResult(bool touch = false)
    {
        var (time, description, sunshine) = (new Label("Time") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 64 },
            new Label("Description") { Text = "", Plain = true, Look = TextLook.Header, Color = Look.Accent }, Pieces.Icon("trophy"));
        sunshine.Size = new(72);
        var boards = new Column("Boards") { Stretch = true, FlexibleWidth = 1, Components = { Boards() } };
        var own = OwnRow();
        var (play, button) = Play(TM.N_("Run again"), touch);
        // The run itself decides when it goes on.
        button.ShouldPop = false;
        return new("RunResult")
        {
            Anchor = Anchor.Right, Position = new(-Look.Huge, 0), Look = PanelLook.Dialog, Width = 600, Spacing = Look.Normal,
            Components =
            {
                new TimeAttackFlagResult
                {
                    TimeText = time, DescriptionText = description, SunshineObject = sunshine,
                    ScoreBoardController = boards.Get<ScoreBoardController>(), LocalPlayerScore = own.Get<LocalPlayerScore>(),
                    PlayButton = button,
                },
                new BackButtonHandler { InvokedButton = play },
            },
            Children = { sunshine, time, description, boards, own, play },
        };
    }

    /// <summary>Lies over everything that is seen during play and between.</summary>
    static Box Debriefing()
    {
        var (group, camera) = (new CanvasGroup { Alpha = 0, BlocksPointer = false },
            new Camera { Enabled = false, FieldOfView = 30, Background = Color.Clear, Fog = false });
        var capture = new AvatarCapture { RenderCam = camera };
        var winner = Winner();
        return new("Debriefing")
        {
            Anchor = Anchor.Fill, Components = { group,
                new WinningConditionDebriefing { Group = group, Debriefing = winner.Get<DebriefingWinnerGUI>(), CaptureCamera = capture } },
            Children = { winner, new SceneObject("Photographer") { Components = { camera, capture } } },
        };
    }

    static Panel Winner()
    {
        const float PictureWidth = 960;
        var (name, value, timer, icons) =
            (new Label("Winner") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 48, MaxWidth = PictureWidth,
                Align = Align.Centre }, Pieces.Number(), Pieces.Number(), RoundNotices.ScoreIcons());
        value.TextSize = 40;
        timer.Look = TextLook.Caption;
        var score = new Row("Score") { Spacing = Look.Medium, Children = { icons, value } };
        var picture = new TextureView("Players") { Anchor = Anchor.Fill, Radius = Look.Radius };
        var background = new Picture("Background") { Size = new(PictureWidth, PictureWidth / 2), Radius = Look.Radius, KeepAspect = false,
            Children = { picture } };
        var glow = background.Add(new ImageAnimator { Image = background, Speed = 0.5f, Curve = Curve.Smooth((0, 0), (0.5f, 1), (1, 0)) });
        glow.Curve.Loops = true;
        return new("Winner")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Spacing = Look.Normal,
            Components =
            {
                new DebriefingWinnerGUI
                {
                    WinnerText = name, WinValueText = value, Score = score, TimerText = timer, WinnerImage = picture, Background = glow,
                    ScoreImages = icons.Get<ScoreIcons>(),
                },
            },
            Children = { name, background, score, timer },
        };
    }

    /// <summary>The screen around it decides what follows.</summary>
    static (PushButton Widget, PlayButton Button) Play(string text, bool touch)
    {
        var play = Buttons.Accent(text);
        (play.Icon, play.MinWidth, play.Height) = (Assets.Texture("icons/play"), 320, 72);
        var button = touch ? (PlayButton)new BriefingPlayButtonMobile() : new BriefingPlayButton();
        (button.Button, button.CountdownFill, button.ShouldConfirmPlay, button.ShouldPop) = (play, LobbyScreens.Ring(play), true, true);
        play.Add(button);
        return (play, button);
    }

    static Row OwnRow()
    {
        var own = Row();
        own.Components.Add(new LocalPlayerScore { Row = own.Get<ScoreData>(), ScoreBoardCount = BoardRows });
        return own;
    }

    static ScoreBoardController Boards() =>
        new() { SingleTemplate = Board(new ScoreBoardSingleBase(), BoardRows), TeamTemplate = Board(new ScoreBoardTeamBase(), 4) };

    static Column Board(ScoreBoardBase board, int rows)
    {
        var column = new Column("Board") { Spacing = Look.Tiny, Stretch = true, FlexibleWidth = 1, Components = { board } };
        for (int i = 0; i < rows; i++)
        {
            var row = Row();
            column.Children.Add(row);
            board.Rows.Add(row.Get<ScoreData>()!);
        }
        return column;
    }

    static Row Row()
    {
        var (place, name, score) = (new Label("Place") { Text = "", Plain = true, Look = TextLook.Number, Width = 44 },
            new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1, MaxWidth = 440, Components = { new AddDotsToTruncatedText() } },
            Pieces.Number());
        var (member, background) = (Pieces.Icon("crown"), new Image { Radius = Look.SmallRadius });
        return new("Row")
        {
            Padding = new(Look.Medium, Look.Tiny), Spacing = Look.Medium, FlexibleWidth = 1, Height = 48,
            Components = { background,
                new ScoreData { PlacementText = place, NameText = name, ScoreText = score, Background = background, MemberUI = member } },
            Children = { place, name, member, score },
        };
    }

    /// <param name="beside">The last stands behind the bar, the others before it.</param>
    static (Row Row, ProgressBar Bar) Bar(Color color, params ReadOnlySpan<SceneObject> beside)
    {
        var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = color, Radius = 8, KeepAspect = false };
        var bar = new ProgressBar { Bar = filling.Rect };
        var way = new Picture("Way") { Size = new(360, 24), Color = Look.Inset, Radius = 12, KeepAspect = false, Components = { bar },
            Children = { new Box("Inside") { Anchor = Anchor.Fill, Margins = 4, Children = { filling } } } };
        var row = new Row("Progress") { Spacing = Look.Medium };
        foreach (var thing in beside[..^1])
            row.Children.Add(thing);
        row.Children.Add(way);
        row.Children.Add(beside[^1]);
        return (row, bar);
    }

    static PushButton Back()
    {
        var button = Buttons.Normal("Back").Calls<LobbyFlowMenu>(menu => menu.GoToPreviousMenu());
        button.Icon = Assets.Texture("icons/back");
        return button;
    }
}
