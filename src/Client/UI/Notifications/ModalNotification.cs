namespace Pavuro.Client.UI;

/// <summary>A text with an icon in front of it.</summary>
public sealed class ModalNotification : TimedNotification
{
    public required Text Text { get; set; }

    public required Image Icon { get; set; }

    /// <summary>For texts without an icon.</summary>
    public Sprite? DefaultSprite { get; set; }

    /// <summary>The colors of icons that don't have the default one.</summary>
    public Dictionary<Texture, Color> Colors { get; set; } = [];

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Text.Value = data.Get<string>(NotificationKey.Text);
        Icon.Sprite = data.GetOr(NotificationKey.Image, DefaultSprite);
        Icon.Color = Icon.Sprite != null && Colors.TryGetValue(Icon.Sprite.Texture, out var own) ? own : Look.Accent;
        // Mirrors the icon, so that it faces the text.
        Icon.Transform.LocalScale = new(-1, 1, 1);
    }
}
