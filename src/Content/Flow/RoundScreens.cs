/*
 * Builds the screens around a round: team choice, briefing, result of a run, standings and the
 * debriefing with its winners. AddTo registers them with the play screens, some as windows and
 * some as permanent parts of the main display that start hidden. The builders only create widgets
 * and pass references to the components that fill them in later, so labels start empty and lists
 * have fixed lengths. Score rows, boards, progress bars and the play button come from shared
 * helpers at the end, which several screens use.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The screens at the start and end of a round: teams, goals, standings and winners.</summary>
static class RoundScreens
{
    /// <summary>
    /// Only for the team menu. Winner has a constant of the same name that hides this one.
    /// </summary>
    const float Width = 760;

    /// <summary>
    /// Both the number of rows on a board for single players and the count given to
    /// LocalPlayerScore, so that the player's own row and the board agree on how many places are
    /// listed.
    /// </summary>
    const int BoardRows = 5;

    /// <summary>
    /// The screens with a touch parameter are shown in their version for the desktop. The result of
    /// a run needs Initialize to have a time to show, here with a callback that does nothing.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Teams", Teams, UIPushOption.Blocking), new("Briefing", () => Briefing(), UIPushOption.Blocking),
        new("Run", () => RunResult(), UIPushOption.None, run => run.Get<TimeAttackFlagResult>()!.Initialize(61_234, static () => { })),
    ];

    /// <summary>
    /// Teams and the briefing are windows that get opened, while the runs and the debriefing belong
    /// to the main display all the time. The debriefing has the highest position of the two because
    /// its dark background has to cover the rest.
    /// </summary>
    internal static void AddTo(PlayModeScreens screens)
    {
        screens.AddWindow(Teams());
        screens.AddWindow(Briefing(screens.IsTouch));
        // The handler asks for the TeamMenuButton that is added next, so the two lines belong
        // together.
        var change = LobbyScreens.Wide(Buttons.Normal("Change team").Calls<TeamMenuButton>(button => button.ShowTeamMenu()), "team");
        change.Add(new TeamMenuButton());
        change.Add(new SetButtonStyleToTeamColor());
        screens.MenuButtons.Add(change, at: 30);
        screens.Main.Add(Runs(screens.IsTouch), at: 20);
        screens.Main.Add(Debriefing(), at: 100);
    }

    /// <summary>Ends above the position of the "Play" button, so that a double click on that doesn't choose a team.</summary>
    static Panel Teams()
    {
        // The column starts empty: TeamMenu gets it as its layout, along with one Team button as
        // the template for its entries.
        var (teams, back) = (new Column("Teams") { Spacing = Look.Medium, Stretch = true, FlexibleWidth = 1 }, Back());
        return new("TeamMenu")
        {
            Anchor = Anchor.Center, Position = new(0, 60), Look = PanelLook.Dialog, Width = Width,
            Components = { new TeamMenu { TeamButtonTemplate = Team(), Layout = teams, BackButton = back },
                new BackButtonHandler { InvokedButton = back } },
            Children = { new Label("Header") { Text = "Choose your team", Look = TextLook.Title }, teams, back },
        };
    }

    /// <summary>
    /// A template for one entry of the team menu. The flexible name pushes the counts to the right
    /// edge, and a name wider than 460 ends in dots.
    /// </summary>
    static PushButton Team()
    {
        var (name, players, friends) =
            (new Label("Name") { Text = "", Plain = true, Look = TextLook.Header, FlexibleWidth = 1, MaxWidth = 460,
                Components = { new AddDotsToTruncatedText() } }, Pieces.Number(), Pieces.Number());
        // Icon and number share a row of their own, which TeamSelectButton gets as Friends, so the
        // two can be handled as one.
        var withFriends = new Row("Friends") { Spacing = Look.Small, Children = { Pieces.Icon("friend", Look.Text), friends } };
        var button = new PushButton("Team") { Height = 84, FlexibleWidth = 1, Spacing = Look.Normal,
            Children = { name, withFriends, Pieces.Icon("players", Look.Text), players } };
        button.Add(new TeamSelectButton { Button = button, TeamName = name, PlayerCount = players, FriendCount = friends,
            Friends = withFriends });
        return button;
    }

    /// <summary>
    /// The goal of the round. Its panel has the same position as the previous ones, and so does the button that leads on.
    /// </summary>
    /// <param name="touch">For touch screens, which need no cursor.</param>
    static Column Briefing(bool touch = false)
    {
        // Two sets of score icons exist: this one for the large pictures above the panel, and
        // another beside the text of the goal.
        var (header, images, back) = (new Label("Header") { Text = "", Look = TextLook.Title }, RoundNotices.ScoreIcons(), Back());
        var (goalIcon, goal) = (RoundNotices.ScoreIcons(), new Label("Goal") { Text = "", Plain = true });
        var line = new Row("Line") { Spacing = Look.Medium, Align = Align.Left, Children = { goalIcon, goal } };
        var or = new Label("Or") { Text = "or", Look = TextLook.Caption };
        // Hidden at first; WinningConditionBriefing gets a reference to it.
        or.SetActive(false);
        var goals = new Column("Goals") { Spacing = Look.Tiny, Align = Align.Center, Children = { line, or } };
        // Enlarges the big set only. The icons beside the goal keep their normal size.
        foreach (var icon in images.Children)
            icon.Rect.Size = new(260);
        var (best, standing) = (Pieces.Number(), Standing());
        var bestTime = new Row("BestTime") { Spacing = Look.Medium,
            Children = { Pieces.Icon("trophy"), new Label { Text = "Best time", Look = TextLook.Caption }, best } };
        // The controller is attached here and fetched again below with Get, because Boards returns
        // the component and not the widget.
        var boards = new Column("Boards") { Stretch = true, FlexibleWidth = 1, Components = { Boards() } };
        var own = OwnRow();
        // The widget goes on screen, and the PlayButton component goes to the briefing. They are
        // two views of the same button.
        var (play, button) = Play(TM.N_("Let's go"), touch);
        LobbyScreens.Leading(play);
        back.FlexibleWidth = 1;
        return new("Briefing")
        {
            Anchor = Anchor.Bottom, Position = new(0, Look.Huge), Align = Align.Center,
            Components =
            {
                new WinningConditionBriefing
                {
                    // Add returns the component, so this attaches the GoalLine to the row and
                    // stores it in one step. The list of winning conditions takes one from every
                    // child of the standing, so a child without a WinningConditionBase would put
                    // null into it.
                    Header = header, Goal = line.Add(new GoalLine { Icon = goalIcon.Get<ScoreIcons>()!, Text = goal }),
                    Or = or, Images = images.Get<ScoreIcons>()!,
                    WinningConditions = [.. standing.Children.Select(static own => own.Get<WinningConditionBase>()!)],
                    BestTime = bestTime, FlagScoreText = best, ScoreBoardController = boards.Get<ScoreBoardController>()!,
                    LocalPlayerScore = own.Get<LocalPlayerScore>()!, PlayButton = button, PlayText = play.GetBelow<Text>()!,
                },
                new BackButtonHandler { InvokedButton = back },
            },
            Children =
            {
                images,
                new Panel("Start") { Look = PanelLook.Dialog, Width = LobbyScreens.StartWidth, Spacing = Look.Normal,
                    Children = { header, goals, standing, bestTime, boards, own, play, back } },
            },
        };
    }

    /// <summary>The player's standing, for each kind of game. The remaining time of the round is added below.</summary>
    static Column Standing()
    {
        // One progress row for the remaining time serves as the template of all winning
        // conditions. It isn't a child here, so it doesn't appear by itself.
        var time = Pieces.Number();
        var (roundTime, timeBar) = Bar("#5BC8F5", Pieces.Icon("time", Look.Text), time);
        // Has to be on the row before copies are made of it, or they would have no timer.
        roundTime.Components.Add(new RoundTimer { TimeLeftText = time, ProgressBar = timeBar });
        // This inner row holds everything visible of the flag game. It is separate from the row
        // with the component, which gets it as Graphics.
        var (run, ownTime) = (new Row("Run") { Spacing = Look.Medium }, Pieces.Number());
        run.Children.Add(Pieces.Icon("flag"));
        run.Children.Add(new Label { Text = "Your time", Look = TextLook.Caption });
        run.Children.Add(ownTime);
        return new("Standing")
        {
            Spacing = Look.Normal, Align = Align.Center,
            Children =
            {
                new Row("None") { Components = { new NoWinningCondition { RoundTimerTemplate = roundTime } } },
                Limit(new KillLimitWinningCondition(), "kills"), Limit(new OculusKillLimitWinningCondition(), "oculus"),
                Limit(new CollectiblesWinningCondition(), "star"),
                new Row("Flag") { Components = { new FlagWinningCondition { Graphics = run, Score = ownTime,
                    RoundTimerTemplate = roundTime } }, Children = { run } },
            },
        };

        // Gives a condition with a limit its own row: icon, bar, score. T follows from the base
        // class of the argument, so callers needn't name it. The condition is configured first and
        // then attached to the row that shows it.
        Row Limit<T>(LimitWinningCondition<T> own, string icon) where T : WinningCondition
        {
            var score = Pieces.Number();
            var (progress, bar) = Bar(Look.Accent, Pieces.Icon(icon, Look.Text), score);
            (own.Progress, own.ProgressBar, own.RoundTimerTemplate) = (score, bar, roundTime);
            progress.Components.Add(own);
            return progress;
        }
    }

    /// <summary>Hidden among the play screens until a player reaches the flag.</summary>
    static Box Runs(bool touch) =>
        new("Runs") { Anchor = Anchor.Fill,
            Components = { new TimeAttackFlagDebriefing { ResultTemplate = RunResult(touch), StandingsTemplate = Standings(touch) } } };

    /// <summary>
    /// There is no "Back" button here. The back key presses the play button, so both start another
    /// run.
    /// </summary>
    static Panel RunResult(bool touch = false)
    {
        var (time, description, sunshine) = (new Label("Time") { Text = "", Plain = true, Look = TextLook.Title, TextSize = 64 },
            new Label("Description") { Text = "", Plain = true, Look = TextLook.Header, Color = Look.Accent }, Pieces.Icon("trophy"));
        sunshine.Size = new(72);
        // Has its own boards and own row, because widgets can't be shared with the briefing.
        var boards = new Column("Boards") { Stretch = true, FlexibleWidth = 1, Components = { Boards() } };
        var own = OwnRow();
        // Play sets ShouldPop to true, so it must be changed after this call.
        var (play, button) = Play(TM.N_("Run again"), touch);
        // The time attack itself decides when it continues.
        button.ShouldPop = false;
        // Lets the player run again with the control for jumping, which is also what the button
        // shows.
        DeathScreens.Keyed(play, PavuroControls.Jump, Look.OnAccent).Add(new JumpKeyButton { Unheard = 1 });
        return new("RunResult")
        {
            Anchor = Anchor.Right, Position = new(-Look.Huge, 0), Look = PanelLook.Dialog, Width = 600, Spacing = Look.Normal,
            Components =
            {
                new TimeAttackFlagResult
                {
                    TimeText = time, DescriptionText = description, SunshineObject = sunshine,
                    ScoreBoardController = boards.Get<ScoreBoardController>()!, LocalPlayerScore = own.Get<LocalPlayerScore>()!,
                    PlayButton = button,
                },
                new BackButtonHandler { InvokedButton = play },
            },
            Children = { sunshine, time, description, boards, own, play },
        };
    }

    /// <summary>Below the horizon, where it doesn't cover the flag, and above the crystals or the touch controls.</summary>
    static Panel Standings(bool touch)
    {
        // Invisible and transparent to the pointer from the start, so it can stay among the play
        // screens without catching clicks. The same group goes to the fader, which controls its
        // visibility.
        var (group, time, boards) = (new CanvasGroup { Alpha = 0, BlocksPointer = false }, Pieces.Number(),
            new Column("Boards") { Stretch = true, FlexibleWidth = 1, Components = { Boards() } });
        // One longer than the countdown, so the standings don't vanish before it ends. With a
        // countdown of 3, for example, this gives 4.
        var fader = new NotificationFade { Group = group, Duration = TimeAttackFlagCountDownNotification.Countdown + 1 };
        // The height above the lower edge depends on the controls: 96 normally and 230 with touch
        // controls.
        return new("Standings")
        {
            Anchor = Anchor.BottomRight, Position = new(-Look.Large, touch ? 230 : 96), Look = PanelLook.Dialog, Width = 520,
            Spacing = Look.Normal,
            Components = { group, fader, new RunStandings { OwnTime = time, Boards = boards.Get<ScoreBoardController>()!, Fader = fader } },
            Children = { new Row("Own") { Spacing = Look.Medium,
                Children = { Pieces.Icon("time"), new Label { Text = "Your Best Time", Look = TextLook.Caption }, time } }, boards },
        };
    }

    /// <summary>Covers everything that is visible during play and in between.</summary>
    static Box Debriefing()
    {
        // Starts invisible and lets clicks through. WinningConditionDebriefing gets this group, so
        // that it can reveal the darkness and the poster together.
        var group = new CanvasGroup { Alpha = 0, BlocksPointer = false };
        // Winner returns the poster along with the image for the players. AvatarCapture gets that
        // image and the stage, so the figures appear inside the poster, while the glow is a
        // separate template for the world.
        var (winner, picture) = Winner();
        var capture = new AvatarCapture { Picture = picture, Decoration = Stage() };
        return new("Debriefing")
        {
            Anchor = Anchor.Fill, Components = { group, capture,
                new WinningConditionDebriefing { Group = group, Debriefing = winner.Get<DebriefingWinnerGUI>()!, CaptureCamera = capture,
                    GlowTemplate = Glow() } },
            Children = { new Picture("Darkness") { Anchor = Anchor.Fill, Color = Look.Blocker, KeepAspect = false }, winner },
        };
    }

    /// <summary>Over the head of a winner in the world.</summary>
    static SceneObject Glow()
    {
        var light = new Light { Color = "#FFE08A", Range = 14, Intensity = 3 };
        // Puts the light on an object of its own, 3 above the winner's origin, and takes it back
        // from there. The variable is used twice below: as the component for WinnerGlow, and
        // through light.Object as a child.
        light = new SceneObject("Light") { Transform = { LocalPosition = new(0, 3, 0) }, Components = { light } }.Get<Light>()!;
        // The points are local, so the beam moves along with the glow. It begins at a height of
        // 2.4 and reaches 45, where its color has faded completely.
        var beam = new LineRenderer
        {
            Points = [new(0, 2.4f, 0), new(0, 45, 0)], IsLocal = true, Width = 2.2f, EndColor = Color.Clear,
            SharedMaterial = Kit.Glow("beam", "#A87A2A"),
        };
        // Without a rate and without loops, all that comes is the one burst of 24 stars at the
        // beginning. They stay opaque for 70% of their life and then fade: a star that lives for 2
        // starts to fade at 1.4.
        var stars = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/star") }, StartColor = "#FFD35A", Rate = 0,
            Bursts = [new(0, 24)], Loops = false, Direction = Vector3.UnitY, Angle = 40, Radius = 0.4f, Speed = new(2, 5), Gravity = 2,
            Lifetime = new(1.2f, 2.2f), Size = new(0.1f, 0.2f), Turn = new(0, 360), TurnSpeed = new(-160, 160),
            AlphaOverLife = Curve.Linear((0, 1), (0.7f, 1), (1, 0)),
        };
        // The stars begin at 2.4, the same height as the beam. Change both together.
        return new("WinnerGlow")
        {
            Components = { beam, new WinnerGlow { Light = light, Beam = beam } },
            Children = { light.Object, new SceneObject("Stars") { Transform = { LocalPosition = new(0, 2.4f, 0) }, Components = { stars } } },
        };
    }

    /// <summary>Good light, wherever the round took place, and stars that fly up behind the winners.</summary>
    static SceneObject Stage() => new("Stage")
    {
        Children =
        {
            Lamp(new(-3, 4, -6), "#FFF1D6", 2.4f), Lamp(new(4, 3, 3), "#BFD9FF", 1.4f), Stars(new(-3, 0, 2)), Stars(new(3, 0, 2)),
        },
    };

    /// <summary>
    /// The place is relative to the stage. The range of 16 reaches well past its center: the lamp
    /// at (-3, 4, -6) is about 7.8 away from it, and the one at (4, 3, 3) about 5.8.
    /// </summary>
    static SceneObject Lamp(Vector3 place, Color color, float intensity) =>
        new("Lamp") { Transform = { LocalPosition = place },
            Components = { new Light { Color = color, Intensity = intensity, Range = 16 } } };

    /// <summary>
    /// A fountain beside the winners. In contrast to the stars in the glow, it has a rate and keeps
    /// going.
    /// </summary>
    static SceneObject Stars(Vector3 place) => new("Stars")
    {
        Transform = { LocalPosition = place },
        Components =
        {
            new ParticleSystem
            {
                // The first burst of 16 fills the air at once, and the rate then replaces what
                // fades. With 7 new stars per unit of time and lives of 1.8 to 2.6, roughly 13 to
                // 18 exist together.
                SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/star") }, StartColor = "#FFD35A", Rate = 7,
                Bursts = [new(0, 16)], Direction = Vector3.UnitY, Angle = 28, Radius = 0.6f,
                Speed = new(4, 7), Gravity = 5, Lifetime = new(1.8f, 2.6f), Size = new(0.12f, 0.34f), Turn = new(0, 360),
                TurnSpeed = new(-160, 160), AlphaOverLife = Curve.Linear((0, 1), (0.8f, 1), (1, 0)),
            },
        },
    };

    /// <summary>A poster with the winner in front of rays in the winner's color, and the final score.</summary>
    static (Box Poster, RawImage Players) Winner()
    {
        // The size of the poster's picture. The bands, the rays and the name are measured against
        // it.
        const float Width = 1240, Height = 620;
        // The name gets a fixed box, as wide as the poster less Look.Huge on either side, and
        // BestFit makes long names smaller instead of letting them break or run out of it.
        var (name, value, timer, icons) = (Notice.Shout("Winner", "", 96), Pieces.Number(), Pieces.Number(), RoundNotices.ScoreIcons());
        // Always on one line, because the winners are shown above it.
        (((Text)name).Plain, name.Size, name.BestFit, name.Align, name.Anchor, name.Position) =
            (true, new(Width - 2 * Look.Huge, 132), true, Align.Center, Anchor.Bottom, new(0, Look.Small));
        value.TextSize = 40;
        timer.Look = TextLook.Caption;
        var own = new Label("Own") { Text = "", Plain = true, Look = TextLook.Caption };
        var info = new Label("Info") { Text = "", Plain = true, Look = TextLook.Caption };
        var score = new Row("Score") { Spacing = Look.Medium, Children = { icons, value } };
        // Four bands for winners side by side, and below four chips for teams, matching the four
        // rows on the board for teams. To allow more, change all three places.
        var bands = new Row("Bands") { Anchor = Anchor.Fill, Spacing = 0, Stretch = true, Children = { Band(), Band(), Band(), Band() } };
        List<TeamScore> teams = [NamedTeam(), NamedTeam(), NamedTeam(), NamedTeam()];
        // The chips come after the icons and the value in the same row, so they are shown or
        // hidden with Score.
        foreach (var team in teams)
            score.Children.Add(team.Object);
        var picture = new TextureView("Players") { Anchor = Anchor.Fill };
        // At 1.3 times the width, the square measures 1612 and reaches past every edge of the 1240
        // by 620 picture, though its center is 60 lower. The mask on the background cuts off what
        // sticks out.
        var rays = new Picture("Rays") { Anchor = Anchor.Center, Position = new(0, -60), Size = new(Width * 1.3f),
            Sprite = Assets.Texture("effects/rays"), Alpha = 0.3f };
        // The order of the children is the order of drawing: colored bands, rays, the players, and
        // the name on top of them.
        var background = new Picture("Background") { Anchor = Anchor.Top, Size = new(Width, Height), Radius = Look.Radius,
            KeepAspect = false, Components = { new Mask() }, Children = { bands, rays, picture, name } };
        // The curve goes from 0 to 1 and back to 0. Since it ends where it starts, it can loop
        // without a jump.
        var glow = background.Add(new ImageAnimator { Image = background, Speed = 0.5f, Curve = Curve.Smooth((0, 0), (0.5f, 1), (1, 0)) });
        glow.Curve.Loops = true;
        // The box is 96 higher than the picture. The panel with the standing is 84 high and sits
        // at the lower edge, which leaves a gap of 12 below the picture.
        var poster = new Box("Winner")
        {
            Anchor = Anchor.Center, Size = new(Width, Height + 96),
            Components =
            {
                new DebriefingWinnerGUI
                {
                    WinnerText = name, WinValueText = value, Score = score, TimerText = timer, Background = glow,
                    ScoreImages = icons.Get<ScoreIcons>()!, TeamScores = teams, OwnText = own, AdditionalInfo = info,
                    Bands = [.. bands.Children.Select(static band => band.Get<ContestantBand>()!)],
                },
            },
            Children =
            {
                background,
                new Panel("Standing") { Anchor = Anchor.Bottom, Look = PanelLook.Card, Height = 84,
                    Children = { new Row("Line") { Spacing = Look.Huge, Children = { score, own, info, timer } } } },
            },
        };
        // The caller needs the image as well, because the players are rendered into it from
        // outside the poster.
        return (poster, picture.Get<RawImage>()!);
    }

    /// <summary>For one of several winners side by side.</summary>
    static Box Band()
    {
        // Four bands share 1240, so each is 310 wide. A name of at most 280 then keeps 15 free on
        // both sides.
        const float MaxNameWidth = 280;
        var (name, score, icons, background) =
            (Pieces.Name(TextLook.Header, MaxNameWidth), Pieces.Number(), RoundNotices.ScoreIcons(), new Image());
        // Leaves room for four times with hundredths side by side.
        score.TextSize = 56;
        // Equal flexible widths divide the poster evenly among the bands. The image is a component
        // of the band itself, so its color fills the whole band behind the name and score.
        return new("Band")
        {
            FlexibleWidth = 1, FlexibleHeight = 1,
            Components = { background, new ContestantBand { Background = background, Name = name, Score = score,
                ScoreImages = icons.Get<ScoreIcons>()! } },
            Children = { new Column("What") { Anchor = Anchor.Top, Position = new(0, -Look.Normal), Spacing = 0, Align = Align.Center,
                Children = { name, new Row("Score") { Spacing = Look.Medium, Children = { icons, score } } } } },
        };
    }

    /// <summary>
    /// The label is used twice: MeterScreens.Team builds the chip around it, and the chip's Name
    /// refers to it so that the name can be filled in later.
    /// </summary>
    static TeamScore NamedTeam()
    {
        var name = Pieces.Name(TextLook.Body, 240);
        var chip = MeterScreens.Team(name);
        chip.Name = name;
        return chip;
    }

    /// <summary>The screen around it decides what follows.</summary>
    static (PushButton Widget, PlayButton Button) Play(string text, bool touch)
    {
        // Each caller gets a new widget with its own PlayButton, whose flags it may still change
        // before the screen is shown.
        var play = Buttons.Accent(text);
        (play.Icon, play.MinWidth, play.Height) = (Assets.Texture("icons/play"), 320, 72);
        // The cast gives both branches the common type, which var needs here. Both flags start as
        // true, and RunResult turns ShouldPop off again.
        var button = touch ? (PlayButton)new BriefingPlayButtonMobile() : new BriefingPlayButton();
        (button.Button, button.CountdownFill, button.ShouldConfirmPlay, button.ShouldPop) = (play, LobbyScreens.Ring(play), true, true);
        play.Add(button);
        return (play, button);
    }

    /// <summary>
    /// An ordinary score row with one more component, which writes through the row's own ScoreData.
    /// It stands outside the boards, so it isn't among their rows.
    /// </summary>
    static Row OwnRow()
    {
        var own = Row();
        own.Components.Add(new LocalPlayerScore { Row = own.Get<ScoreData>()!, ScoreBoardCount = BoardRows });
        return own;
    }

    /// <summary>
    /// Creates new templates at each call, so every screen has its own. The board for teams has
    /// four rows, independent of BoardRows.
    /// </summary>
    static ScoreBoardController Boards() =>
        new() { SingleTemplate = Board(new ScoreBoardSingleBase(), BoardRows), TeamTemplate = Board(new ScoreBoardTeamBase(), 4) };

    /// <summary>
    /// Rows are added to the column and to the board in the same step, so the index in board.Rows
    /// is also the position on screen. The board must not get a ScoreData without its row.
    /// </summary>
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
        // The fixed width of the place makes all names start at the same edge, and the flexible
        // name moves the score to the right. Names over 440 end in dots.
        var (place, name, score) = (new Label("Place") { Text = "", Plain = true, Look = TextLook.Number, Width = 44 },
            new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1, MaxWidth = 440, Components = { new AddDotsToTruncatedText() } },
            Pieces.Number());
        // The background is a component of the row, not a child, so it takes no space in the line.
        // ScoreData gets it and the crown along with the labels.
        var (member, background) = (Pieces.Icon("crown"), new Image { Radius = Look.SmallRadius });
        return new("Row")
        {
            Padding = new(Look.Medium, Look.Tiny), Spacing = Look.Medium, FlexibleWidth = 1, Height = 48,
            Components = { background,
                new ScoreData { PlacementText = place, NameText = name, ScoreText = score, Background = background, MemberUI = member } },
            Children = { place, name, member, score },
        };
    }

    /// <param name="beside">The last one is to the right of the bar, the others to the left.</param>
    static (Row Row, ProgressBar Bar) Bar(Color color, params ReadOnlySpan<SceneObject> beside)
    {
        // The margins of 4 leave 352 by 16 of the 360 by 24 track for the filling. Its radius of 8
        // is the outer 12 less that margin, so the rounded ends run parallel.
        var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = color, Radius = 8, KeepAspect = false };
        var bar = new ProgressBar { Bar = filling.Rect };
        var way = new Picture("Way") { Size = new(360, 24), Color = Look.Inset, Radius = 12, KeepAspect = false, Components = { bar },
            Children = { new Box("Inside") { Anchor = Anchor.Fill, Margins = 4, Children = { filling } } } };
        var row = new Row("Progress") { Spacing = Look.Medium };
        // Needs at least one object, since the last is taken without a check and an empty list
        // would throw. With an icon and a score, the row becomes icon, bar, score.
        foreach (var thing in beside[..^1])
            row.Children.Add(thing);
        row.Children.Add(way);
        row.Children.Add(beside[^1]);
        return (row, bar);
    }

    /// <summary>
    /// Teams and the briefing also pass this button to a BackButtonHandler, so the back key takes
    /// the same way as a click.
    /// </summary>
    static PushButton Back()
    {
        var button = Buttons.Normal("Back").Calls<LobbyFlowMenu>(menu => menu.GoToPreviousMenu());
        button.Icon = Assets.Texture("icons/back");
        return button;
    }
}
