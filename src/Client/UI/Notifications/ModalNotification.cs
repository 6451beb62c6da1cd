namespace Pavuro.Client.UI;

/// <summary>A text with a picture before it.</summary>
public sealed class ModalNotification : TimedNotification
{
    public required Text Text { get; set; }

    public required Image Icon { get; set; }

    /// <summary>For texts that come without a picture.</summary>
    public Sprite? DefaultSprite { get; set; }

    /// <summary>Of pictures that have another colour than the usual one.</summary>
    public Dictionary<Texture, Color> Colors { get; set; } = [];

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Text.Value = data.Get<string>(NotificationKey.Text);
        Icon.Sprite = data.GetOr(NotificationKey.Image, DefaultSprite);
        Icon.Color = Icon.Sprite != null && Colors.TryGetValue(Icon.Sprite.Texture, out var own) ? own : Look.Accent;
        // Pictures look into the text.
        Icon.Transform.LocalScale = new(-1, 1, 1);
    }
}
