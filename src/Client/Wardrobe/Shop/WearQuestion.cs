using Pavuro.Client.Avatar;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Asks something about a thing to wear, and shows which one is meant.</summary>
public sealed class WearQuestion : Component
{
    Action? whenYes;

    // The template names these.

    public Text Name { get; set; } = null!;

    public Text Text { get; set; } = null!;

    public Text Yes { get; set; } = null!;

    public RarityBackground Background { get; set; } = null!;

    public WearPreviewer Previewer { get; set; } = null!;

    public void Show(string text, string yes, AccessoryData accessory, QBBody? body, Action whenYes)
    {
        this.whenYes = whenYes;
        (Name.Value, Text.Value, Yes.Value) = (TM._(accessory.Name), text, yes);
        Background.Show(accessory);
        GoodsCell.ShowOn(Previewer, accessory, body);
        Previewer.IsTurning = true;
    }

    public void Answer(bool isYes)
    {
        FindAbove<IUIStack>()?.Close(Object);
        if (isYes)
            whenYes?.Invoke();
    }
}
