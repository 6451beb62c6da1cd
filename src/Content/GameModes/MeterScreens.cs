/*
 * Builds the meters of the play screen from shared pieces and adds them to the slots for the game,
 * the player and the display. Places makes the two slots, and AddTo fills them. Each meter is a
 * component that holds references to the texts, icons and bars it updates, and those same objects
 * have to be in the row's children to be seen. Pill gives a row its panel and mounts the meter,
 * while Bar and Health build rows around a track from Way. Effects from Pulse are mounted on the
 * element that they scale and are also listed in the meter.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>The meters that show the state of the player and of the game.</summary>
static class MeterScreens
{
    /// <summary>Width of all meters for the state of the player, which are stacked.</summary>
    internal const float PlayerWidth = 300;

    /// <summary>
    /// Icon, gap and bar add up to PlayerWidth, provided that the row's spacing is Look.Medium, as
    /// it is in Bar and Health.
    /// </summary>
    const float IconSize = 36, BarWidth = PlayerWidth - IconSize - Look.Medium, BarHeight = 24, DigitWidth = 18, DigitHeight = 32;

    /// <summary>The slots for the state of the game and of the player.</summary>
    /// <param name="touch">On touch screens, thumbs cover the usual position of the player's meters.</param>
    internal static (ScreenSlot Game, ScreenSlot Player) Places(bool touch)
    {
        var game = new Row("Game") { Anchor = Anchor.Top, Position = new(0, -Look.Large), Spacing = Look.Small };
        var player = new Column("Player")
        {
            Anchor = touch ? Anchor.TopLeft : Anchor.BottomLeft, Position = touch ? new(160, -Look.Huge) : new(Look.Large, Look.Huge),
            Spacing = Look.Small, Align = Align.Left,
        };
        // On touch screens both slots are at the top, so the player's column is told where the
        // game's row is.
        if (touch)
            player.Add(new BesideMeters { Meters = game.Rect });
        return (new(game), new(player));
    }

    internal static void AddTo(PlayModeScreens screens)
    {
        foreach (var meter in (SceneObject[])[Count(WinningConditionType.Kill, "kills"), Count(WinningConditionType.Oculus, "oculus"),
            Count(WinningConditionType.Collectible, "star"),
            Flag(), Run(), RoundTime()])
            screens.GameMeters.Add(meter);
        // The positions have gaps, so a meter can go between two others without renumbering them.
        screens.PlayerMeters.Add(Coins(), at: 20);
        screens.PlayerMeters.Add(Bar("shield", "#5BC8F5", bar => new GameMeterShield { ProgressBar = bar }), at: 30);
        screens.PlayerMeters.Add(Health(), at: 40);
        screens.GameMeters.Add(Level(), at: -10);
        screens.Display.Add(Crystals(screens.IsTouch), at: -10);
    }

    static Row Count(WinningConditionType type, string icon)
    {
        var (text, picture) = (Pieces.Number(), Icon(icon));
        // Each call makes a chip of its own. The list goes to the meter, and the objects of the
        // same chips go into the row between icon and number.
        List<TeamScore> teams = [Team(), Team(), Team(), Team()];
        // The player's own team.
        (teams[0].Background.BorderWidth, teams[0].Background.EdgeColor) = (3, Color.White);
        return Pill(icon, new GameMeterCount { Type = type, CountText = text, Icon = picture.Rect, Teams = teams,
            GameMeterVisualEffects = [Pulse(picture)] }, [picture, .. teams.Select(static team => team.Object), text]);
    }

    /// <summary>The price of the flag that ends the round, or the time that the player has been running to it.</summary>
    static Row Flag()
    {
        // The meter gets the coin as well as the text, since a coin fits a price but not a time.
        var (text, coin) = (Pieces.Number(), Icon("coin"));
        return Pill("Flag", new GameMeterFlag { Text = text, Coin = coin }, Icon("flag"), text, coin);
    }

    /// <summary>A chip in the team's color, with its score behind the given elements.</summary>
    internal static TeamScore Team(params ReadOnlySpan<SceneObject> before)
    {
        var (score, background) = (Pieces.Number(), new Image { Radius = Look.SmallRadius });
        var chip = new Row("Team") { Padding = new(Look.Medium, Look.Tiny), Spacing = Look.Medium, MinWidth = 52, Align = Align.Center,
            Components = { background } };
        foreach (var thing in before)
            chip.Children.Add(thing);
        chip.Children.Add(score);
        // Returns the component and not the row; callers reach the row through its Object.
        return chip.Add(new TeamScore { Background = background, Score = score });
    }

    static Row Run()
    {
        var text = Pieces.Number();
        return Pill("Run", new GameMeterRunTime { Time = text }, Icon("flag"), text);
    }

    static Row RoundTime()
    {
        var text = Pieces.Number();
        // The number itself pulses here, where Count pulses its icon.
        return Pill("Time", new GameMeterRoundTime { RoundTime = text, GameMeterVisualEffects = [Pulse(text)] },
            Icon("time", Look.Text), text);
    }

    static Row Coins()
    {
        // The array is made first because each call of Wheel writes its digit straight into a slot
        // of it. Five wheels can show 99999 at most.
        var counter = new RollingNumberCounterAndroid { Digits = new RollingNumberDigitAndroid[5] };
        var wheels = new Row("Wheels") { Components = { counter } };
        for (int i = 0; i < counter.Digits.Length; i++)
            wheels.Children.Add(Wheel(out counter.Digits[i]));
        var faster = new Label("Faster") { Text = $"x{2}", Plain = true, Look = TextLook.Caption, Color = Look.Accent };
        // The spacer pushes the boost to the right edge. It has room to take up only because the
        // pill gets a fixed width below.
        var coins = Pill("Coins", new GameMeterGameCoin { Counter = counter }, Icon("coin"), wheels, new Spacer(),
            new Row("Boost") { Components = { new GameCoinMeterBoostHandler { ElementToExpand = faster } }, Children = { faster } });
        coins.Width = PlayerWidth;
        return coins;
    }

    /// <summary>A strip of digits behind a window that is one digit high.</summary>
    static Box Wheel(out RollingNumberDigitAndroid digit)
    {
        // The 9 is there twice, so that 9 and 0 are neighbors and a wheel can roll between them
        // without running along the whole strip.
        const string Digits = "90123456789";
        // The strip's center is its sixth digit, the 4. Moving it down by 11 / 2 = 5 digits, or
        // 160, brings the leading 9 into the window.
        var strip = new Column("Strip") { Anchor = Anchor.Center, Position = new(0, -(Digits.Length / 2) * DigitHeight) };
        foreach (char number in Digits)
            strip.Children.Add(new Box("Digit") { Size = new(DigitWidth, DigitHeight),
                Children = { new Label { Anchor = Anchor.Center, Text = $"{number}", Plain = true, Look = TextLook.Number } } });
        // DigitSize has to be the height of the boxes in the strip, or the wheel would stop
        // between two digits.
        digit = new() { DigitSize = DigitHeight, RollingDigitTransform = strip.Rect };
        return new("Wheel") { Size = new(DigitWidth, DigitHeight), Components = { new Mask(), digit }, Children = { strip } };
    }

    static Row Health()
    {
        // The white filling comes first in the track and the real one covers it, so white shows
        // only where the lagging bar is still longer.
        var (late, real) = (Filling(Color.White.WithAlpha(0.8f)), Filling(Look.Warning));
        var (lagging, bar) = (new ProgressBar { Bar = late.Rect }, new ProgressBar { Bar = real.Rect });
        // The meter sets only the real bar; this effect moves the lagging one towards it.
        var effect = new HealthbarLerp { ProgressBar = lagging, TargetProgressBar = bar };
        return new("Health")
        {
            Spacing = Look.Medium, Components = { lagging, bar, effect,
                new GameMeterHealth { ProgressBar = bar, GameMeterVisualEffects = [effect] } },
            Children = { Icon("health", Look.Text), Way(BarHeight, late, real) },
        };
    }

    /// <summary>
    /// The meter is made by a function because it needs the progress bar, which exists only once
    /// the filling has been made.
    /// </summary>
    internal static Row Bar(string icon, Color color, Func<ProgressBar, GameMeterBase> meter)
    {
        var filling = Filling(color);
        var bar = new ProgressBar { Bar = filling.Rect };
        return new(icon) { Spacing = Look.Medium, Components = { bar, meter(bar) },
            Children = { Icon(icon, Look.Text), Way(BarHeight, filling) } };
    }

    /// <summary>The level badge, the progress to the next level, and the XP bonus from members in this game.</summary>
    static Row Level()
    {
        const float Width = 112;
        var (way, bar) = AccountPieces.Bar(12, AccountPieces.Experience, Width);
        // The badge gets the same progress bar as the track beside it, so both belong to one
        // state.
        var badge = AccountPieces.Badge(44, bar);
        var more = new Label("More") { Text = "", Plain = true, Look = TextLook.Caption, Color = "#4ADE80", Wraps = false };
        // The tracker is mounted on the label that it writes to, which is empty until then.
        more.Add(new XPBoostTracker { XPBoostText = more });
        return Pill("Level",
            new GameMeterXP { GameMeterVisualEffects =
                [way.Add(new GameMeterUpdatedEffect { ScaleTarget = way.Rect, ScaleStrength = 0.25f })] }, badge.Object,
                new Column("Way") { Spacing = 0, Align = Align.Left, Children = { way, more } });
    }

    /// <summary>Crystals fly from below the center into a counter at the right edge, where no window covers them.</summary>
    static Box Crystals(bool touch)
    {
        // The first icon is only a template for the crystals that fly and is not a child of
        // anything here. The second one is in the counter and is their target.
        var (flying, icon, amount) = (Icon("crystal"), Icon("crystal"), Pieces.Number());
        flying.Anchor = Anchor.Center;
        flying.Add(new GamePointGainEffect());
        var counter = new Row("Counter")
        {
            Anchor = touch ? Anchor.TopRight : Anchor.BottomRight, Position = touch ? new(-Look.Large, -200) : new(-Look.Large, Look.Large),
            Padding = new(Look.Normal, Look.Small), Spacing = Look.Medium, Height = 56,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight } }, Children = { icon, amount },
        };
        // Fills the whole screen, so that the counter can be anchored to a corner and crystals can
        // start at the center.
        return new("Crystals")
        {
            Anchor = Anchor.Fill,
            Components = { new GamePointGainEffectController { GainEffectTemplate = flying, Counter = counter.Rect, Target = icon.Rect,
                Amount = amount, GameMeterVisualEffects = [Pulse(amount)] } }, Children = { counter },
        };
    }

    static Picture Way(float height, params ReadOnlySpan<SceneObject> fillings)
    {
        var inside = new Box("Inside") { Anchor = Anchor.Fill, Margins = 4 };
        foreach (var filling in fillings)
            inside.Children.Add(filling);
        // Half the height as radius makes the ends round, and the aspect is not kept because the
        // track is far wider than high.
        return new("Way") { Size = new(BarWidth, height), Color = Look.Panel, Radius = height / 2, KeepAspect = false,
            Children = { inside } };
    }

    /// <summary>
    /// In a track of height 24, margins of 4 leave 16, so a radius of 8 rounds the ends fully.
    /// </summary>
    static Picture Filling(Color color) => new("Filling") { Anchor = Anchor.Fill, Color = color, Radius = 8, KeepAspect = false };

    static GameMeterUpdatedEffect Pulse(SceneObject shown) =>
        shown.Add(new GameMeterUpdatedEffect { ScaleTarget = shown.Rect, ScaleStrength = 0.4f });

    /// <summary>Translucent, and lets the pointer through.</summary>
    static Row Pill(string name, GameMeterBase meter, params ReadOnlySpan<SceneObject> content)
    {
        // The meter is a component of the row itself, so it lives and dies with what it shows.
        var pill = new Row(name)
        {
            Padding = new(Look.Normal, Look.Small), Spacing = Look.Medium, Height = 56,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight }, meter },
        };
        foreach (var thing in content)
            pill.Children.Add(thing);
        return pill;
    }

    /// <summary>
    /// One size for the icons of all meters here, which BarWidth relies on.
    /// </summary>
    static Picture Icon(string name, Color? color = null) => Pieces.Icon(name, color, IconSize);
}
