/*
 * Builds the notification area of a mode and the panel it shows. Areas creates the panel with
 * Modal, wraps it with Area, and registers the area with the NotificationsManager. Area joins a
 * pool, which holds the panels, with a column for the shown ones.
 */
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Where notices appear, and what they look like.</summary>
static class NoticeScreens
{
    /// <summary>
    /// Limits only the text; the icon, spacing and padding of the card come on top.
    /// </summary>
    const float Width = 460;

    /// <summary>All areas of a mode, in the order in which they are asked.</summary>
    internal static Box Areas()
    {
        // The area is needed twice below: as a child, to be on the screen, and in
        // NotificationAreas, to be known to the manager.
        var news = Area<NotificationAreaQueue>("News", Anchor.Right, new(-Look.Large, 0), Align.Right, Modal());
        return new("Notices")
        {
            Anchor = Anchor.Fill,
            Components = { new NotificationsManager { NotificationAreas = [news.Get<NotificationArea>()!] } },
            Children = { news },
        };
    }

    static Column Area<T>(string name, Anchor anchor, System.Numerics.Vector2 position, Align align, params SceneObject[] panels) where T : NotificationArea, new()
    {
        // One pool element for each panel, so a single one for "News".
        var pool = new NotificationObjectPool { Elements = [.. panels.Select(panel => new NotificationObjectPoolElement(panel))] };
        var holder = new Column("Shown") { Spacing = Look.Small, Align = align };
        return new(name)
        {
            Anchor = anchor, Position = position, Align = align, Components = { new T { ObjectPool = pool, ContentHolder = holder } },
            Children = { holder, new Box("Pool") { Components = { pool } } },
        };
    }

    /// <summary>
    /// Icon and text go to the notification, which gets them as its fields, and to the card, which
    /// displays them.
    /// </summary>
    static Row Modal()
    {
        var icon = new Picture("Icon") { Size = new(32), Color = Look.Accent };
        var text = Text(Width);
        return Card("Message", new ModalNotification { Type = NotificationType.ModalNotification, Text = text, Icon = icon, DefaultSprite = Assets.Texture("icons/star") }, icon, text);
    }

    /// <summary>A bar with things side by side.</summary>
    static Row Card(string name, Notification notification, params ReadOnlySpan<SceneObject> content)
    {
        // The notification and its motion sit on the row itself, so the whole card is the panel in
        // the pool.
        var card = new Row(name)
        {
            Padding = new(Look.Normal, Look.Medium), Spacing = Look.Medium, Align = Align.Left,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight }, notification, new NotificationMotion() },
        };
        // The order of the arguments is the order in the row: icon, then text.
        foreach (var thing in content)
            card.Children.Add(thing);
        return card;
    }

    static Label Text(float width) => new("Text") { Text = "", Plain = true, MaxWidth = width };
}
