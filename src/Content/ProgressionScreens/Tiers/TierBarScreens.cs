/*
 * Builds the bar that shows the player's way through the tiers, for the menu, the lobby, the time
 * after a round and the death screen. AddTo hands the finished trees to PlayModeScreens; here they
 * are only wired together. Panel joins the crystal total, the stretches from Bar and the crystals
 * from Flying, and AfterRound wraps one more Panel that starts hidden. Bar and OnDeath both call
 * Stretch once for each entry of TierPieces.Colors, so the number of colors decides how many tiers
 * appear.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The player's progress through the tiers of the game.</summary>
static class TierBarScreens
{
    const float Height = 96, WayWidth = 220, WayHeight = 26, EmblemSize = 64, HeadSize = 60;

    /// <summary>
    /// Indexed with tier - 1, so tier 1 takes names[0]. It needs at least as many entries as
    /// TierPieces.Colors, because the loops run to the length of that array and a missing name
    /// would throw in Stretch.
    /// </summary>
    static readonly string[] names = [TM.N_("Tier 1"), TM.N_("Tier 2"), TM.N_("Tier 3")];

    internal static void AddTo(PlayModeScreens screens)
    {
        // Beside the column of the menu, and in the lobby to the right of the player's card.
        screens.Menu.Add(Panel(200, HighScoreScreens.Opener(hasRoom: false)), at: 60);
        // Without a lobby the ?. skips the argument too, so no second panel is built.
        screens.Lobby?.Add(Panel(140, HighScoreScreens.Opener(hasRoom: true)), at: 60);
        screens.Display.Add(AfterRound(screens.GameMeters.Holder));
        screens.DeathNews.Add(OnDeath());
        screens.Add(new GamePassesWelcomeReward { CrystalIcon = Assets.Texture("icons/crystal") });
    }

    /// <summary>Above lobby and menu.</summary>
    /// <param name="middle">Distance from the center of the screen to the center of the panel.</param>
    /// <param name="more">Elements at the end.</param>
    static Box Panel(float middle, params ReadOnlySpan<SceneObject> more)
    {
        var (icon, total) = (Pieces.Icon("crystal", size: 36), Pieces.Number());
        total.Components.Add(new GamePointHighScoreTracker { GamePointHighScoreAmountText = total });
        var (bar, segments) = Bar();
        // The icon carries the effect and is also what it scales, while the bar keeps the effect
        // in its list. That is why the bar has to exist before this line.
        bar.GameMeterVisualEffects.Add(icon.Add(new GameMeterUpdatedEffect { ScaleTarget = icon.Rect, ScaleStrength = 0.3f }));
        // The bubble's upper left corner is tied to the lower left corner of the panel, so it
        // hangs below it at a distance of Look.Small.
        var rank = TierPieces.Tip(300);
        (rank.Rect.Anchor, rank.Rect.AnchoredPosition) = (new(Vector2.Zero, Vector2.Zero, new(0, 1)), new(0, -Look.Small));
        var panel = new Row("Tiers")
        {
            Anchor = Anchor.Top, Position = new(middle, -Look.Large), Height = Height, Padding = new(Look.Large, 0), Spacing = Look.Large,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight, ReceivesPointer = true } },
            Children = { new Column("Total") { MinWidth = 64, Align = Align.Center, Children = { icon, total } }, segments },
        };
        // Added before the bubble and the flying crystals, so that those two, as later children,
        // lie above the extra elements.
        foreach (var thing in more)
            panel.Children.Add(thing);
        panel.Children.Add(rank.Object);
        // Flying adds 2 * Look.Large to this negative padding. With a left padding of Look.Large
        // the crystals start at -Look.Large + 2 * Look.Large = Look.Large from the left edge.
        panel.Children.Add(Flying(bar, -panel.Padding.Left));
        // GamePassesUI has to be on the returned box and not on the row inside it, because
        // AfterRound looks for it there with Get.
        return new("TierPanel") { Anchor = Anchor.Fill,
            Components = { new GamePassesUI { Panel = panel, TierProgressBar = bar, RankBubble = rank } },
            Children = { panel } };
    }

    /// <summary>At the top before the next round, in place of the usual elements.</summary>
    /// <param name="others">Hidden meanwhile.</param>
    static Box AfterRound(SceneObject others)
    {
        var panel = Panel(0);
        panel.Get<GamePassesUI>()!.ShowsArrow = false;
        // The controller is on the box around the panel. That box isn't switched off here, so the
        // controller can show the panel although the panel itself starts inactive.
        panel.SetActive(false);
        return new("TiersAfterRound") { Anchor = Anchor.Fill,
            Components = { new GameTierProgressBarRoundEndController { Panel = panel, Bar = panel.Get<GamePassesUI>()!.TierProgressBar,
                InGameUIContent = others } }, Children = { panel } };
    }

    static (GameTierProgressBar Bar, Row Stretches) Bar()
    {
        var row = new Row("Stretches");
        // 54 wide in a head of 60, which leaves 3 on each side, just the width of the border.
        var picture = new TextureView("Picture") { Anchor = Anchor.Center, Size = new(HeadSize - 6), Radius = HeadSize };
        var previewer =
            picture.Add(new SpawnRolePreviewer { Picture = picture, CameraOffset = new(-1.6f, 2.1f, -5.6f), Aim = new(0, 1.52f, 0),
                FieldOfView = 10 });
        var head = new Picture("Head") { Size = new(HeadSize), Color = "#5C86B8", Radius = HeadSize / 2, BorderWidth = 3,
            EdgeColor = Look.Accent, KeepAspect = false, Children = { picture } };
        var bar = new GameTierProgressBar { HeadFrame = head.Rect,
            Head = head.Add(new CurrentSpawnRolePreviewer { Previewer = previewer }) };
        // Tiers count from 1 and are cast to GamePassTier, while the lists count from 0. Segments
        // therefore holds tier 1 at index 0, and the rest in ascending order.
        for (int tier = 1; tier <= TierPieces.Colors.Length; tier++)
        {
            var segment = Stretch(tier);
            bar.Segments.Add(segment);
            row.Children.Add(segment.Object);
        }
        head.Anchor = Anchor.Center;
        // The head starts on the way of the first tier. This has to follow the loop, which creates
        // that segment; with no colors the index would throw. As the last child, the head lies
        // above the fillings and the count.
        bar.Segments[0].Way.Children.Add(head);
        row.Components.Add(bar);
        return (bar, row);
    }

    /// <summary>
    /// One tier: a way that fills up and, at its end, a button with the emblem. Each call builds a
    /// new tree, because several screens show the same tier at different places. The tier must be
    /// at least 1.
    /// </summary>
    static TierProgressSegment Stretch(int tier)
    {
        // Both cover the same way. The end result is the earlier child and lies under the filling,
        // so it can be seen where it reaches further.
        var (filling, end) = (Filling("Filling"), Filling("EndResult"));
        var count = new Label("Count") { Anchor = Anchor.Center, Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Text,
            Components = { new OutlineEffect { Distance = new(1.5f), Color = Look.Inset } } };
        var (fill, endFill) = (new ProgressBar { Bar = filling.Rect }, new ProgressBar { Bar = end.Rect });
        // The click searches upward for the segment, because that is created last and sits on the
        // row around the way. If none is found, nothing happens.
        var way = new Picture("Way") { Size = new(WayWidth, WayHeight), Color = Look.Inset, Radius = WayHeight / 2, KeepAspect = false,
            ReceivesPointer = true,
            Components = { fill, endFill, new Button { OnClick = clicked => clicked.FindAbove<TierProgressSegment>()?.Explain() } },
            Children = { end, filling, count } };
        var emblem = TierPieces.Emblem(EmblemSize);
        emblem.Show((GamePassTier)tier);
        emblem.Rect.Anchor = Anchor.Center;
        var (rays, sparks, entrance) = TierPieces.Light(emblem, EmblemSize);
        (entrance.RestingLight, entrance.SparkCount) = (0, 16);
        var light = new Box("Light") { Anchor = Anchor.Center, Components = { entrance }, Children = { rays, sparks } };
        // Starts inactive. The segment can reach the box through the entrance component, which
        // sits on it.
        light.SetActive(false);
        // On the picture of the lock, so that a single alpha fades the circle together with the
        // icon inside.
        var closed = new CanvasGroup();
        var locked = new Picture("Lock")
        {
            Anchor = Anchor.BottomRight, Position = new(6, -4), Size = new(30), Color = "#141B24", Radius = 15, KeepAspect = false,
            Components = { closed },
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/lock"), Size = new(20) } },
        };
        var trying = new Picture("Trying") { Anchor = Anchor.TopRight, Position = new(6, 4), Size = new(30), Color = Look.Confirm,
            Radius = 15, KeepAspect = false,
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/gift"), Size = new(20),
                Color = Look.OnConfirm } } };
        var tip = TierPieces.Tip(420);
        // Below the text that explains the icon.
        (tip.Rect.Anchor, tip.Rect.AnchoredPosition) = (new(new(0.5f, 0), new(0.5f, 0), new(0.5f, 1)), new(0, -Look.Large - 40));
        var arrow = new Picture("Arrow")
        {
            Anchor = new(new(0.5f, 0), new(0.5f, 0), new(0.5f, 1)), Position = new(0, -Look.Medium),
            Sprite = Assets.Texture("icons/arrow-up"), Size = new(56), Color = Look.Accent,
            Components = { new GamePassesHighlightArrow() },
        };
        arrow.SetActive(false);
        // The children are in the order of drawing: the light behind the emblem, the lock and the
        // gift on top of it.
        var sign = new PushButton("Sign")
        {
            Look = ButtonLook.Quiet, Size = new(EmblemSize), Padding = 0, Components = { new ToolTip { Text = names[tier - 1] } },
            Children = { light, emblem.Object, locked, trying, arrow, tip.Object },
        }.Calls<TierProgressSegment>(segment => segment.ShowTier());
        var hover = sign.Add<HoverInputHandler>();
        // The negative spacing makes the button overlap the end of the way by Look.Small. Add
        // returns the component, and callers get the row from its Object.
        return new Row($"Tier{tier}") { Spacing = -Look.Small, Children = { way, sign } }.Add(new TierProgressSegment
        {
            Tier = (GamePassTier)tier, Bar = fill, Filling = filling, TierColor = TierPieces.Colors[tier - 1], Count = count, Way = way,
            Emblem = emblem.Rect, Hover = hover, Light = entrance, Lock = closed, Trying = trying, Bubble = tip, Arrow = arrow,
            EndResultProgressBar = endFill, EndResultFilling = end,
        });

        static Picture Filling(string name) => new(name) { Anchor = Anchor.Fill, Radius = WayHeight / 2, KeepAspect = false };
    }

    /// <summary>Shown on the player's death: the crystals collected until then.</summary>
    static Column OnDeath()
    {
        var gained = Pieces.Number();
        var part = new Row("Gained") { Spacing = Look.Small, Children = { Pieces.Icon("crystal"), gained } };
        var progress = new TierOnDeathProgress { Gained = gained, GainedPart = part };
        var row = new Column("Way") { Spacing = Look.Small, Align = Align.Center, Children = { part } };
        // The same stretches as in the bar, but one below the other and without the player's head.
        // The component gets them in ascending order of the tiers.
        for (int tier = 1; tier <= TierPieces.Colors.Length; tier++)
        {
            progress.Stretches.Add(Stretch(tier));
            row.Children.Add(progress.Stretches[^1].Object);
        }
        var what = new Label("What") { Text = "Crystals for the next tier", Look = TextLook.Caption, MaxWidth = DeathScreens.SlotWidth,
            Align = Align.Center };
        return new("TierProgress") { Spacing = Look.Tiny, Align = Align.Center, Components = { progress }, Children = { what, row } };
    }

    /// <summary>Crystals that fly from the player's total to the tiers.</summary>
    static Box Flying(GameTierProgressBar bar, float left)
    {
        // Not added to the children of the box: the controller receives it as the template for its
        // effect.
        var flying = Pieces.Icon("crystal", size: 36);
        flying.Anchor = Anchor.Center;
        flying.Add(new GamePointGainEffect());
        var sound = new AudioSource { Clip = Assets.Sound("player/pling"), PlaysOnStart = false, Volume = 0.5f };
        return new("Flying")
        {
            Anchor = Anchor.Left, Position = new(left + 2 * Look.Large, 0),
            Components = { sound, new GameTierProgressBarGainEffectController { GainEffectTemplate = flying, Bar = bar, Sound = sound } },
        };
    }
}
