using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>Shared parts of all screens about tiers.</summary>
static class TierPieces
{
    /// <summary>Bronze, silver and gold.</summary>
    internal static readonly Color[] Colors = ["#B9794A", "#AEBBCB", "#FFB224"];

    /// <summary>The backgrounds of rewards.</summary>
    internal static Color[] CardColors => [.. Colors.Select(static color => color.WithAlpha(0.2f))];

    static readonly Sprite?[] emblems = [Assets.Texture("emblems/tier-1"), Assets.Texture("emblems/tier-2"),
        Assets.Texture("emblems/tier-3")];

    /// <summary>The emblem of a tier. Code sets which one.</summary>
    internal static TierEmblem Emblem(float size)
    {
        var picture = new Picture("Emblem") { Size = new(size), Sprite = emblems[0] };
        return picture.Add(new TierEmblem { Picture = picture, Pictures = emblems });
    }

    /// <summary>An emblem that pops in, with light and sparks around it.</summary>
    internal static (Box Place, TierEmblem Emblem) ShiningEmblem(float size, float restingLight = 0.25f)
    {
        var emblem = Emblem(size);
        emblem.Rect.Anchor = Anchor.Center;
        emblem.Rect.IgnoreLayout = true;
        var (rays, sparks, entrance) = Light(emblem, size);
        entrance.RestingLight = restingLight;
        return (new("Sign") { Size = new(size), Components = { entrance }, Children = { rays, sparks, emblem.Object } }, emblem);
    }

    /// <summary>The light behind an emblem that pops in.</summary>
    internal static (Picture Rays, Box Sparks, EmblemEntrance Entrance) Light(TierEmblem emblem, float size)
    {
        var rays = new Picture("Rays")
        {
            Anchor = Anchor.Center, Size = new(size * 2.6f), Sprite = Assets.Texture("effects/rays"), Color = "#FFF1C9",
        };
        var sparks = new InterfaceParticles
        {
            Picture = Assets.Texture("effects/star"), Colors = [Color.White, "#FFE9A8", Look.Accent], Speed = new(size * 1.5f, size * 5),
            Size = new(size * 0.07f, size * 0.18f), Lifetime = new(0.5f, 1.3f), Gravity = size * 2.5f,
        };
        return (rays, new("Sparks") { Anchor = Anchor.Center, Components = { sparks } },
            new() { Emblem = emblem.Rect, Rays = (Image)rays, Sparks = sparks });
    }

    /// <summary>A short text that fades by itself. The caller positions it.</summary>
    internal static GamePassesTextBubble Tip(float width)
    {
        var text = new Label("Text") { Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Text, MaxWidth = width,
            Align = Align.Center };
        var group = new CanvasGroup { Alpha = 0, BlocksPointer = false };
        var fade = new NotificationFade { Group = group, Duration = 4 };
        var panel = new Panel("Tip")
        {
            Anchor = Anchor.Center, Look = PanelLook.Bar with { Color = Look.Panel.WithAlpha(1) }, Padding = new(Look.Medium, Look.Small),
            Components = { group, fade }, Children = { text },
        };
        // A border, because the tip often covers a window of the same color.
        var face = panel.Get<Image>()!;
        (face.EdgeColor, face.BorderWidth) = (Look.Accent, 2);
        panel.SetActive(false);
        return panel.Add(new GamePassesTextBubble { Fader = fade, Text = text });
    }
}
