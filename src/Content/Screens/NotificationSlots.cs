using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>
/// The positions of notifications on the screens of a mode. Modules add a panel for each type. <see cref="Notice"/> has the shared parts.
/// </summary>
sealed class NotificationSlots
{
    /// <summary>At the top right, below the number of players. Shows several at the same time.</summary>
    internal NotificationSlot Kills { get; } =
        new("Kills", new NotificationArea { MaxShown = 3 }, Anchor.TopRight, new(-Look.Large, -88), Align.TopRight);

    /// <summary>Above the center. Shows only the newest.</summary>
    internal NotificationSlot Score { get; } = new("Score", new NotificationAreaSingleInstance(), Anchor.Center, new(0, 120), Align.Center);

    /// <summary>Above that, one after the other: important news for everybody.</summary>
    internal NotificationSlot Middle { get; } =
        new("Middle", new NotificationAreaSingleInstanceQueue(), Anchor.Center, new(0, 240), Align.Center);

    /// <summary>
    /// At the top, one after the other: the state of the game. Also fits below the elements at the top of menus, which are taller.
    /// </summary>
    internal NotificationSlot Standing { get; } =
        new("Standing", new NotificationAreaSingleInstanceQueue(), Anchor.Top, new(0, -128), Align.Center);

    /// <summary>Below the center, only the newest: instructions.</summary>
    internal NotificationSlot Hints { get; } = new("Hints", new NotificationAreaSingleInstance(), Anchor.Bottom, new(0, 250), Align.Center);

    /// <summary>Below the kills, one after the other: news that can wait. In the corner, they cover no players.</summary>
    internal NotificationSlot News { get; } =
        new("News", new NotificationAreaQueue(), Anchor.TopRight, new(-Look.Large, -292), Align.TopRight);

    /// <summary>At the top left, one after the other: the player's rewards.</summary>
    internal NotificationSlot Earned { get; } =
        new("Earned", new NotificationAreaQueue(), Anchor.TopLeft, new(Look.Large, -Look.Large), Align.TopLeft);

    /// <summary>Samples for the "Screens" scene.</summary>
    internal IEnumerable<Sample> Samples => All.SelectMany(static place => place.Samples);

    NotificationSlot[] All => [Kills, Score, Middle, Standing, Hints, News, Earned];

    /// <summary>If several slots accept a notification, the first one shows it.</summary>
    internal Box Create()
    {
        var notices = new Box("Notices") { Anchor = Anchor.Fill,
            Components = { new NotificationsManager { NotificationAreas = Array.ConvertAll(All, static place => place.Area) } } };
        foreach (var place in All)
            notices.Children.Add(place.Area.Object);
        return notices;
    }
}

sealed class NotificationSlot
{
    internal NotificationArea Area { get; }

    internal List<Sample> Samples { get; } = [];

    internal NotificationSlot(string name, NotificationArea area, Anchor anchor, Vector2 position, Align align)
    {
        Area = area;
        area.ContentHolder = new Column("Shown") { Spacing = Look.Small, Align = align };
        area.ObjectPool = new();
        _ = new Column(name)
        {
            Anchor = anchor, Position = position, Align = align, Components = { area },
            Children = { area.ContentHolder, new Box("Pool") { Components = { area.ObjectPool } } },
        };
    }

    /// <summary>Moves the slot if something else is in its usual position.</summary>
    internal void Move(Anchor anchor, Vector2 position, Align align)
    {
        (Area.Rect.Anchor, Area.Rect.AnchoredPosition) = (anchor, position);
        Area.Get<VerticalLayout>()!.Align = Area.ContentHolder.Get<VerticalLayout>()!.Align = align;
    }

    /// <param name="panel">Has a <see cref="Notification"/>.</param>
    /// <param name="sample">Posts a notification of this type.</param>
    internal void Add(SceneObject panel, Action<ScreenShow> sample)
    {
        Area.ObjectPool.Elements.Add(new(panel));
        Samples.Add(new(panel.Name, sample));
    }
}
