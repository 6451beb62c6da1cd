using Pavuro.Client.Progression;

namespace Pavuro.Client.Ranks;

/// <summary>Shows which boost something is about.</summary>
public sealed class BoostPicture : Component
{
    // The template names these.

    public Image? Image { get; set; }

    public Dictionary<BoostType, Sprite?> Sprites { get; set; } = [];

    public void Show(BoostType type) => Image!.Sprite = Sprites[type];
}
