using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>What notices are made of.</summary>
static class Notice
{
    const float CardWidth = 440;

    static readonly Color rim = "#10161FD0";

    /// <summary>A bar with things side by side, which comes and goes with its notice.</summary>
    /// <param name="notification">None for a card within another panel.</param>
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

    /// <summary>Comes and goes along a curve.</summary>
    internal static Column Faded(string name, Curve curve, float seconds, Func<NotificationFade, Notification> notification,
        params ReadOnlySpan<SceneObject> content)
    {
        var group = new CanvasGroup();
        var fader = new NotificationFade { Group = group, TextVisibilityCurve = curve, Duration = seconds };
        var notice = new Column(name) { Align = Align.Centre, Components = { group, notification(fader), fader } };
        foreach (var thing in content)
            notice.Children.Add(thing);
        return notice;
    }

    /// <summary>Large letters right over the world, with a dark rim: they can be read before clouds and snow, too.</summary>
    internal static Label Shout(string name, string text, float size)
    {
        var label = new Label(name) { Text = text, Look = TextLook.Title, TextSize = size };
        label.Add(new OutlineEffect { Distance = new(2.5f, 2.5f), Color = rim });
        return label;
    }

    internal static Label Text() => new("Text") { Text = "", TextSize = TextLook.Caption.Size, Plain = true, MaxWidth = CardWidth };

    /// <summary>A countdown is heard, too.</summary>
    internal static AudioSource Ticking() => new() { Clip = Assets.Sound("interface/countdown"), PlaysOnStart = false };

    /// <inheritdoc cref="Ticking"/>
    internal static AudioClip Start => Assets.Sound("interface/countdown-end");
}
