using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>
/// Where notices appear on the screens of a mode. Areas add a panel for each kind; <see cref="Notice"/> has what most are made of.
/// </summary>
sealed class NoticePlaces
{
    /// <summary>On the upper right below the number of players, as many as there are.</summary>
    internal NoticePlace Kills { get; } =
        new("Kills", new NotificationArea { MostShown = 3 }, Anchor.TopRight, new(-Look.Large, -88), Align.TopRight);

    /// <summary>Over the middle, the newest alone.</summary>
    internal NoticePlace Score { get; } = new("Score", new NotificationAreaSingleInstance(), Anchor.Centre, new(0, 120), Align.Centre);

    /// <summary>Above that, one after the other: what everybody has to know at once.</summary>
    internal NoticePlace Middle { get; } =
        new("Middle", new NotificationAreaSingleInstanceQueue(), Anchor.Centre, new(0, 240), Align.Centre);

    /// <summary>At the top, one after the other: how the game stands. Also below what stands there in menus, which is higher.</summary>
    internal NoticePlace Standing { get; } =
        new("Standing", new NotificationAreaSingleInstanceQueue(), Anchor.Top, new(0, -128), Align.Centre);

    /// <summary>Below the middle, the newest alone: what one has to do.</summary>
    internal NoticePlace Hints { get; } = new("Hints", new NotificationAreaSingleInstance(), Anchor.Bottom, new(0, 250), Align.Centre);

    /// <summary>Below those, one after the other: what can wait. In the corner it hides nobody.</summary>
    internal NoticePlace News { get; } = new("News", new NotificationAreaQueue(), Anchor.TopRight, new(-Look.Large, -292), Align.TopRight);

    /// <summary>On the upper left, one after the other: what the player has earned.</summary>
    internal NoticePlace Earned { get; } =
        new("Earned", new NotificationAreaQueue(), Anchor.TopLeft, new(Look.Large, -Look.Large), Align.TopLeft);

    /// <summary>For the scene "Screens".</summary>
    internal IEnumerable<Sample> Samples => All.SelectMany(static place => place.Samples);

    NoticePlace[] All => [Kills, Score, Middle, Standing, Hints, News, Earned];

    /// <summary>A notice that several could show goes to the first of them.</summary>
    internal Box Create()
    {
        var notices = new Box("Notices") { Anchor = Anchor.Fill,
            Components = { new NotificationsManager { NotificationAreas = Array.ConvertAll(All, static place => place.Area) } } };
        foreach (var place in All)
            notices.Children.Add(place.Area.Object);
        return notices;
    }
}

sealed class NoticePlace
{
    internal NotificationArea Area { get; }

    internal List<Sample> Samples { get; } = [];

    internal NoticePlace(string name, NotificationArea area, Anchor anchor, Vector2 position, Align align)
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

    /// <summary>Where something else stands in its usual place.</summary>
    internal void Move(Anchor anchor, Vector2 position, Align align)
    {
        (Area.Rect.Anchor, Area.Rect.AnchoredPosition) = (anchor, position);
        Area.Get<VerticalLayout>()!.Align = Area.ContentHolder.Get<VerticalLayout>()!.Align = align;
    }

    /// <param name="panel">With a <see cref="Notification"/>.</param>
    /// <param name="sample">Posts such a notice.</param>
    internal void Add(SceneObject panel, Action<ScreenShow> sample)
    {
        Area.ObjectPool.Elements.Add(new(panel));
        Samples.Add(new(panel.Name, sample));
    }
}
