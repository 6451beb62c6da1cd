/*
 * Builds the views of the player's level: the card with badge, name, XP and gold, the effect over
 * an avatar, and the full-screen reward. AddTo puts the card into the lobby, if there is one. The
 * card carries a LevelRewardsLobbyState that holds the reward view as its template, and a click on
 * the badge calls that state. In the reward view, the claim button and the back button both lead
 * to LevelRewardAnimation, which owns the pictures and texts created here.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>The player's level and its rewards.</summary>
static class LevelScreens
{
    /// <summary>
    /// Each sample names a builder, and a callback that gives the built object its data: an item
    /// that costs 350 and needs level 30, and a reward of 240 for level 12. The callbacks expect
    /// the component on the root of the object.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Level too low", Prices.TooLowLevel, UIPushOption.Blocking,
            static popup => popup.Get<LevelErrorPopup>()!.Initialize(new("Birthday Cake", "", () => 350, () => { }) { Level = 30 })),
        new("Level reached", Reward, UIPushOption.Blocking | UIPushOption.HideAll,
            static reward => reward.Get<LevelRewardAnimation>()!.Initialize(new Dictionary<int, int> { [12] = 240 })),
    ];

    internal static void AddTo(PlayModeScreens screens)
    {
        // Without a lobby, the conditional call also skips its argument, so no card is built.
        screens.Lobby?.Add(Lobby(), at: 20);
    }

    static Panel Lobby()
    {
        var card = MeCard();
        return new("Me") { Anchor = Anchor.TopLeft, Position = new(Look.Large, -Look.Large), Look = PanelLook.Bar,
            Padding = new(Look.Medium, Look.Small), Width = 460, Children = { card } };
    }

    /// <summary>Shown over every avatar that levels up.</summary>
    internal static SceneObject LevelUp()
    {
        var (stars, text) = (Effects.Burst("star", "#FFD23A", count: 36, speed: 6, size: 0.4f, gravity: 5),
            new Billboard { Color = "#FFD23A", Offset = new(0, 0.95f), SteadyUntil = 4 });
        // The burst waits until it is told to play, instead of going off as soon as the object
        // appears.
        stars.PlaysOnStart = false;
        return new("LevelUp") { Transform = { LocalPosition = new(0, 1.9f, 0) }, Components = { stars, text } };
    }

    /// <summary>The player's badge, name, XP and gold. A click on the badge shows the rewards of the next level.</summary>
    internal static Row MeCard()
    {
        var (name, crown) = (Pieces.Name(TextLook.Header, 226), Pieces.Icon("crown", size: 30));
        // Members have a golden bar.
        var (amount, bar, golden) = (new Label("Amount") { Text = "", Plain = true, Look = TextLook.Caption, Wraps = false },
            AccountPieces.Bar(14, AccountPieces.Experience), AccountPieces.Bar(14, Look.Accent));
        // The badge gets the amount label and both bars, so one component updates all of them,
        // whichever bar is visible. The called LevelRewardsLobbyState isn't on this button but on
        // the card around it, so the button must stay inside the card.
        var level = new PushButton("Level") { Look = ButtonLook.Quiet, Size = new(72), Padding = 0,
            Children = { AccountPieces.Badge(68, bar.Bar, amount, golden.Bar).Object } }.Calls<LevelRewardsLobbyState>(
                static levels => levels.TellNextReward());
        // Both bars are in the row, and the handler picks one by membership. The amount stands
        // outside that choice and serves both.
        var (gold, experience, signUp) = (AccountPieces.GoldPill(),
            new Row("Experience")
            {
                FlexibleWidth = 1, Spacing = Look.Medium,
                Components = { new SubscriberBenefitUIHandler { SubscriberUI = golden.Way, NonSubscriberUI = bar.Way } },
                Children = { bar.Way, golden.Way, amount },
            }, Buttons.Confirm("Sign up"));
        signUp.OnClick = static _ => BrowserCommGotoRequests.GotoSignup();
        // Level, gold and experience are passed as one group, apart from the sign-up button, so
        // the card can treat them differently. Gold and sign-up share a row, where either can take
        // the space at the right end.
        return new("Card")
        {
            FlexibleWidth = 1, Spacing = Look.Medium,
            Components = { new LevelRewardsLobbyState { RewardTemplate = Reward() },
                new MeCard { PlayerName = name, Possessions = [level, gold, experience], SignUp = signUp } },
            Children =
            {
                level,
                new Column("Standing")
                {
                    FlexibleWidth = 1, Spacing = Look.Tiny, Stretch = true,
                    Children = { new Row("Who") { FlexibleWidth = 1, Spacing = Look.Small,
                        Components = { new SubscriberBenefitUIHandler { SubscriberUI = crown } },
                        Children = { name, crown, new Spacer(), gold, signUp } },
                        experience },
                },
            },
        };
    }

    /// <summary>Covers everything, with only the reward in the center.</summary>
    static Box Reward()
    {
        const float Size = 400;
        var (previous, next, gold) = (AccountPieces.LevelPicture(Size), AccountPieces.LevelPicture(Size),
            new Picture("Gold") { Sprite = Assets.Texture("interface/gold"), Size = new(Size) });
        // The two badges and the gold lie exactly on top of each other, so the animation can
        // replace one with the next without moving anything. Later children cover earlier ones:
        // gold is in front of the next badge, and that in front of the previous one.
        foreach (var picture in (ReadOnlySpan<Picture>)[previous, next, gold])
            (picture.Anchor, picture.Position) = (Anchor.Center, new(0, 40));
        // The glow is a child of the rays, so it follows whatever the animation does to their
        // position and scale.
        var rays = new Picture("Rays") { Anchor = Anchor.Center, Position = new(0, 40), Sprite = Assets.Texture("effects/rays"),
            Size = new(1700), Color = Color.Hex("#FFE9A8").WithAlpha(0.3f),
            Children = { new Picture("Glow") { Anchor = Anchor.Center, Sprite = Assets.Texture("effects/soft"), Size = new(1100),
                Color = Color.Hex("#FFC23A").WithAlpha(0.5f) } } };
        var header = new Label("Header") { Anchor = Anchor.Center, Position = new(0, 370), Text = "", Look = TextLook.Title, TextSize = 92,
            Wraps = false, Components = { new DropShadow { Distance = new(0, -5) } } };
        var amount = new Label("Amount") { Anchor = Anchor.Center, Position = new(0, -230), Text = "", Look = TextLook.Title, TextSize = 64,
            Color = Look.Accent, Wraps = false, Components = { new DropShadow { Distance = new(0, -4) } } };
        // The animation is on the root of this view, where the button finds it when clicked.
        var claim = Buttons.Accent("Claim").Calls<LevelRewardAnimation>(static animation => animation.OnShow());
        (claim.Anchor, claim.Position, claim.Height, claim.MinWidth) = (Anchor.Center, new(0, -380), 80, 320);
        claim.GetBelow<Text>()!.Size = 32;
        // The animation gets this group as its ClaimButton, not the button itself, so it can fade
        // the button and block its clicks.
        var group = claim.Add(new CanvasGroup());
        var sparks = new InterfaceParticles { Colors = LevelNotices.Confetti, Speed = new(500, 1700), Size = new(14, 34),
            Lifetime = new(1.2f, 2.6f),
            Gravity = 700, Radius = 120 };
        // Negative margins extend the picture 60 beyond each edge, so no gap shows at the border.
        // It receives the pointer to keep clicks from reaching what lies behind.
        var background = new Picture("Background") { Anchor = Anchor.Fill, Margins = -60, Color = Color.White, KeepAspect = false,
            ReceivesPointer = true, Components = { new VerticalGradient { Top = "#3B2A6B", Bottom = "#141B2E" } } };
        // Going back invokes the claim button, so both ways out run the same code. The background
        // must stay first among the children, or it would cover the rest.
        return new("LevelReward")
        {
            Anchor = Anchor.Fill,
            Components =
            {
                new LevelRewardAnimation
                {
                    PreviousBadge = previous.Get<LevelRequirementPanel>()!, NextBadge = next.Get<LevelRequirementPanel>()!, GoldImage = gold,
                    Header = header, GoldText = amount, ClaimButton = group,
                    Rays = rays, Sparks = sparks, TargetSize = Size,
                },
                new BackButtonHandler { InvokedButton = claim },
            },
            Children = { background, rays, new Box("Sparks") { Anchor = Anchor.Center, Position = new(0, 40), Components = { sparks } },
                previous, next, gold, header, amount, claim },
        };
    }
}
