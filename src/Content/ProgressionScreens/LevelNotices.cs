/*
 * Builds the notices about XP, levels, rewards and members, and registers them in the notification
 * slots. AddTo is the entry point: it places the Earned area, then adds each notice together with
 * a callback that posts it with fixed values. The builders share one pattern: they create labels
 * and pictures, lay them out, and hand the same objects to a notification component, which can
 * then fill and animate what is on screen. The type posted in a callback is the one set on the
 * component added beside it, so change both together.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Notifications of the player's XP and levels.</summary>
static class LevelNotices
{
    /// <summary>
    /// Shared by the member notices and the boosted XP line with its bar. Other sizes are derived
    /// from it, such as 440 - 100 = 340 for a member's name.
    /// </summary>
    const float Width = 440;

    /// <param name="touch">Leaves room in the corner for the menu button, and for the player's meters beside it.</param>
    internal static void AddTo(NotificationSlots notices, bool touch)
    {
        // Moves only the Earned area. News, which takes the rare reward, keeps its place on touch
        // screens too.
        if (touch)
            notices.Earned.Area.Object.Rect.AnchoredPosition = new(160, -290);
        notices.Earned.Area.Object.Add(new NoticesAside { Aside = new(620, -220), Below = 168 });
        // Posts two examples for a card that has two looks: 50 XP with 0 members, then 100 XP with
        // 1.
        notices.Earned.Add(Experience(), show =>
        {
            show.Post(NotificationType.XP, (NotificationKey.Amount, 50), (NotificationKey.Members, 0));
            show.Post(NotificationType.XP, (NotificationKey.Amount, 100), (NotificationKey.Members, 1));
        });
        notices.Earned.Add(LevelUp(), show => show.Post(NotificationType.LevelUp, (NotificationKey.Amount, 12)));
        notices.Earned.Add(NextReward(), show => show.Post(NotificationType.NextLevelReward));
        notices.News.Add(RareReward(), show => show.Post(NotificationType.WonRareSpinReward, (NotificationKey.Actor, 1),
            (NotificationKey.Reward, RewardType.GoldReward), (NotificationKey.Amount, 500)));
        notices.Earned.Add(Member(new SubscriberJoinedNotification { Type = NotificationType.SubscriberJoined }),
            show => show.Post(NotificationType.SubscriberJoined, (NotificationKey.Actor, 1)));
        notices.Earned.Add(Member(new XPBoostNotification { Type = NotificationType.XPBoost }),
            show => show.Post(NotificationType.XPBoost));
    }

    static Row RareReward()
    {
        var text = Notice.Text();
        return Notice.Card("RareReward", new RareRewardNotification { Type = NotificationType.WonRareSpinReward, Text = text },
            Pieces.Icon("gift"), text);
    }

    /// <summary>
    /// The plain and the boosted look are both built into the card, one above the other, with the
    /// reason below. The component gets both, so it can switch between them without building
    /// anything. The amount label belongs to the plain look; the boosted one brings two labels of
    /// its own.
    /// </summary>
    static Row Experience()
    {
        var (amount, reason) = (new Label("Amount") { Text = "", Look = TextLook.Header },
            new Label("Reason") { Text = "", Look = TextLook.Caption });
        var plain = new Row("Plain") { Spacing = Look.Medium,
            Children = { Pieces.Icon("experience", AccountPieces.Experience, 40), amount } };
        var boosted = Boosted();
        return Notice.Card("Experience",
            new XPNotification { Type = NotificationType.XP, Amount = amount, Reason = reason, DefaultLook = plain, BoostedLook = boosted },
            new Column("Lines") { Spacing = Look.Tiny, Align = Align.Left, Children = { plain, boosted.Object, reason } });
    }

    /// <summary>
    /// Returns the behaviour instead of the column that carries it, because the caller needs it as
    /// BoostedLook and reaches the column through its Object. This works because Add returns the
    /// added component.
    /// </summary>
    static XPNotificationBoostedBehaviour Boosted()
    {
        const float LineHeight = 44, BarHeight = 12;
        var (own, raised) = (Line("Own"), Line("Raised"));
        var gradient = new VerticalGradient();
        var arrows = new Picture("Arrows") { Anchor = Anchor.Left, Position = new(Look.Small, 0),
            Sprite = Assets.Texture("icons/experience"), Size = new(LineHeight), Color = "#4ADE80", Components = { gradient } };
        var glow = new Picture("Glow") { Anchor = Anchor.Left, Position = new(-60, 0), Size = new(240, 90),
            Sprite = Assets.Texture("effects/soft"), Color = Color.Hex("#4ADE80").WithAlpha(0.3f), KeepAspect = false };
        var sparks = new InterfaceParticles { Picture = Assets.Texture("effects/star"), Colors = ["#4ADE80", "#B5FFCB", Look.Accent],
            Speed = new(120, 420), Size = new(10, 22), Gravity = 300 };
        // Both fillings cover the same track. The green one comes first among the children, so the
        // XP bar is drawn over it and green shows only where it reaches further.
        var (ahead, bar) = (Filling("#4ADE80"), Filling(AccountPieces.Experience));
        return new Column("Boosted")
        {
            Spacing = Look.Small, Width = Width,
            Children =
            {
                new Box("Line")
                {
                    // The line takes 44 in the column, while the window inside is 44 * 1.5 = 66
                    // high, so larger arrows aren't cut off and the bar below doesn't move. The
                    // sparks are a sibling of the window, so its mask doesn't clip them. Their x
                    // of 22 + Look.Small is the middle of the arrows.
                    Size = new(Width, LineHeight),
                    Children =
                    {
                        // Hides the arrows when they leave. They are larger for a moment.
                        new Box("Window") { Size = new(Width, LineHeight * 1.5f), Components = { new Mask() },
                            Children = { glow, own, raised, arrows } },
                        new Box("Sparks") { Anchor = Anchor.Left, Position = new(LineHeight / 2 + Look.Small, 0),
                            Components = { sparks } },
                    },
                },
                new Picture("Way") { Size = new(Width, BarHeight), Color = Look.Inset, Radius = BarHeight / 2, KeepAspect = false,
                    Children = { ahead.Object, bar.Object } },
            },
        }.Add(new XPNotificationBoostedBehaviour
        {
            XPText = raised, UnboostedXPText = own, XPFillBar = bar, XPFillBarBackground = ahead, BoostEffect = arrows.Rect,
            ArrowGradient = gradient, Glow = glow.Rect, Sparks = sparks,
        });

        static Label Line(string name) => new(name) { Anchor = Anchor.Left, Text = "", Look = TextLook.Header, Wraps = false };

        // The component sits on the picture whose rect it controls, so callers can pass it on as a
        // bar and still get the picture from its Object. A radius of half the height, 6, makes the
        // ends round.
        static ProgressBar Filling(Color color)
        {
            var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = color, Radius = BarHeight / 2, KeepAspect = false };
            return filling.Add(new ProgressBar { Bar = filling.Rect });
        }
    }

    /// <summary>
    /// The badge must carry a LevelRequirementPanel. The exclamation mark only silences the
    /// compiler, so without the panel the notification would get null.
    /// </summary>
    static Row LevelUp()
    {
        var (badge, text) = (AccountPieces.LevelPicture(88), new Label("Text") { Text = "", Look = TextLook.Title });
        var sparks = new InterfaceParticles { Colors = Confetti, Speed = new(200, 620), Size = new(10, 18) };
        badge.Children.Add(new Box("Sparks") { Anchor = Anchor.Center, Components = { sparks } });
        return Notice.Card("LevelUp",
            new LevelUpNotification { Type = NotificationType.LevelUp, Badge = badge.Get<LevelRequirementPanel>()!, Label = text,
                Sparks = sparks }, badge, text);
    }

    static Row NextReward()
    {
        // The number label goes to the component directly, and into the card wrapped by
        // AccountPieces.Gold, so the component writes to the label that is shown.
        var (badge, level, gold) = (AccountPieces.LevelPicture(56), Notice.Text(), Pieces.Number());
        return Notice.Card("NextReward",
            new NextLevelRewardNotification { Type = NotificationType.NextLevelReward, Badge = badge.Get<LevelRequirementPanel>()!,
                LevelText = level, GoldText = gold },
            badge, level, AccountPieces.Gold(gold));
    }

    /// <summary>
    /// Completes a notice that the caller has created. Its Type must be set before, because it
    /// names the box; the references to texts and pictures are filled in here. This way two kinds
    /// of member notice share one layout.
    /// </summary>
    static Box Member(MemberNotification notice)
    {
        const float Height = 92;
        // Both names have the same place and size, so they overlap unless the notice moves or
        // empties one. Their x of 64 leaves room for the crown, which is 48 wide.
        var (first, second, boost, group) =
            (Name("First"), Name("Second"),
                new Label("Boost") { Anchor = Anchor.BottomLeft, Position = new(64, 0), Text = "More XP for everybody!",
                    Look = TextLook.Caption, Color = "#4ADE80", Wraps = false }, new CanvasGroup());
        var content = new Box("Content")
        {
            Anchor = Anchor.Center, Size = new(Width - 2 * Look.Normal, Height - 2 * Look.Small),
            Children = { Crown(),
                new Box("Names") { Anchor = Anchor.TopLeft, Position = new(64, 0), Size = new(Width - 100, 40),
                    Children = { first, second } }, boost },
        };
        // The mask clips the content to the plate, and the group lets the notice fade plate and
        // content as one.
        var background = new Picture("Background") { Anchor = Anchor.Center, Size = new(Width, Height), Color = Look.Panel,
            Radius = Look.Radius, EdgeColor = Look.Accent.WithAlpha(0.7f), BorderWidth = 2, KeepAspect = false,
            Components = { group, new Mask() }, Children = { content } };
        (notice.BoostAmountText, notice.UserNameTexts, notice.Background, notice.BackgroundGroup, notice.Content) =
            (boost, [first, second], background.Rect, group, content);
        // The notice sits on an outer box of fixed size, so the background can move or fade
        // without changing the room the notice takes.
        return new($"{notice.Type}") { Size = new(Width, Height), Components = { notice }, Children = { background } };

        static Picture Crown()
        {
            var crown = Pieces.Icon("crown", size: 48);
            crown.Anchor = Anchor.Left;
            return crown;
        }

        static Label Name(string name) =>
            new(name) { Anchor = Anchor.TopLeft, Text = "", Plain = true, Look = TextLook.Header, MaxWidth = Width - 100, Wraps = false,
                Components = { new AddDotsToTruncatedText() } };
    }

    /// <summary>
    /// Creates a new array at each read, so a caller that changes its colors doesn't affect the
    /// others.
    /// </summary>
    internal static Color[] Confetti => [Look.Accent, AccountPieces.Experience, "#4ADE80", "#5BC8F5", "#FF7A8A", Color.White];
}
