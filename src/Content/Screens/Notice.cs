using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>Shared parts of notifications.</summary>
static class Notice
{
    const float CardWidth = 440;

    static readonly Color rim = "#10161FD0";

    /// <summary>A bar with elements side by side, which appears and disappears with its notification.</summary>
    /// <param name="notification">Null for a card in another panel.</param>
    internal static Row Card(string name, Notification? notification, params ReadOnlySpan<SceneObject> content)
    {
        var card = new Row(name)
        {
            Padding = new(Look.Normal, Look.Medium), Spacing = Look.Medium, Align = Align.Left,
            Components = { new Image { Color = Look.Panel, Radius = Look.Radius, EdgeColor = Look.TopLight } },
        };
        if (notification != null)
        {
            card.Components.Add(notification);
            card.Components.Add(new NotificationMotion());
        }
        foreach (var thing in content)
            card.Children.Add(thing);
        return card;
    }

    /// <summary>Fades in and out along a curve.</summary>
    internal static Column Faded(string name, Curve curve, float seconds, Func<NotificationFade, Notification> notification,
        params ReadOnlySpan<SceneObject> content)
    {
        var group = new CanvasGroup();
        var fader = new NotificationFade { Group = group, TextVisibilityCurve = curve, Duration = seconds };
        var notice = new Column(name) { Align = Align.Center, Components = { group, notification(fader), fader } };
        foreach (var thing in content)
            notice.Children.Add(thing);
        return notice;
    }

    /// <summary>Large text directly over the world. Its dark outline keeps it readable in front of clouds and snow.</summary>
    internal static Label Shout(string name, string text, float size)
    {
        var label = new Label(name) { Text = text, Look = TextLook.Title, TextSize = size };
        label.Add(new OutlineEffect { Distance = new(2.5f, 2.5f), Color = rim });
        return label;
    }

    internal static Label Text() => new("Text") { Text = "", TextSize = TextLook.Caption.Size, Plain = true, MaxWidth = CardWidth };

    /// <summary>The sound of a countdown.</summary>
    internal static AudioSource Ticking() => new() { Clip = Assets.Sound("interface/countdown"), PlaysOnStart = false };

    /// <inheritdoc cref="Ticking"/>
    internal static AudioClip Start => Assets.Sound("interface/countdown-end");
}
