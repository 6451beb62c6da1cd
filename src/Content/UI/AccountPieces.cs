using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>The player's account on all screens: the level badge with the XP, and the gold.</summary>
static class AccountPieces
{
    internal static readonly Color Experience = "#9A6BE0";

    internal static Row GoldPill()
    {
        var amount = Pieces.Number();
        return new("Gold")
        {
            Padding = new(Look.Medium, 0), Spacing = Look.Small, Height = 44,
            Components = { new Image { Color = Look.Inset, Radius = Look.SmallRadius },
                new PlayerCurrentGoldAmountTracker { GoldText = amount } },
            Children = { Pieces.Icon("gold", size: 30), amount },
        };
    }

    /// <summary>A price or a reward in gold.</summary>
    internal static Row Gold(Label amount) => new("Gold") { Spacing = Look.Small, Children = { Pieces.Icon("gold", size: 30), amount } };

    /// <summary>The badge of the player's own level.</summary>
    /// <param name="bar">Progress to the next level.</param>
    /// <param name="amount">The progress as a number, if there is room for it.</param>
    internal static LevelBadge Badge(float size, ProgressBar bar, Text? amount = null, ProgressBar? golden = null)
    {
        var picture = new Picture("Picture") { Anchor = Anchor.Center, Size = new(size) };
        return new Box("Badge") { Size = new(size), Children = { picture } }.Add(
            new LevelBadge { BadgeImage = picture, XPBar = bar, SubscriberXPBar = golden, Amount = amount });
    }

    /// <summary>The badge of the level that its <see cref="LevelRequirementPanel"/> sets.</summary>
    internal static Picture LevelPicture(float size)
    {
        var badge = new Picture("Badge") { Size = new(size) };
        badge.Add(new LevelRequirementPanel { LevelImage = badge });
        return badge;
    }

    internal static (Picture Way, ProgressBar Bar) Bar(float height, Color color, float width = 0)
    {
        var filling = new Picture("Filling") { Anchor = Anchor.Fill, Color = color, Radius = height / 2, KeepAspect = false };
        var bar = new ProgressBar { Bar = filling.Rect, Progress = 0 };
        var way = new Picture("Way") { Height = height, Color = Look.Inset, Radius = height / 2, KeepAspect = false, Components = { bar },
            Children = { filling } };
        if (width > 0)
            way.Width = width;
        else
            way.FlexibleWidth = 1;
        return (way, bar);
    }
}
