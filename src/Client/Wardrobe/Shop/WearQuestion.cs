/*
 * Show fills the dialog and stores the callback; Answer closes the dialog and runs that callback
 * only on a yes. Show must come first, because whenYes is null until then.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Asks whether something shall be put on, or several things together, and shows what is meant.</summary>
public sealed class WearQuestion : Component
{
    Action whenYes = null!;

    public required Text Name { get; set; }

    /// <summary>Behind the thing.</summary>
    public required RarityBackground Background { get; set; }

    public required WearPreviewer Previewer { get; set; }

    /// <summary>
    /// Needs at least one thing: the first sets the background and the initial preview, even when
    /// several are then put on together.
    /// </summary>
    internal void Show(string name, AccessoryData[] things, QBBody? body, Action whenYes)
    {
        (Name.Value, this.whenYes) = (name, whenYes);
        Background.Show(things[0]);
        GoodsCell.ShowOn(Previewer, things[0], body);
        if (things.Length > 1)
        {
            Previewer.View = WearView.Whole;
            Previewer.Wear(things.Select(static thing => new WornAccessory(thing.Id, thing.Slot, 0, 1, thing.Url)));
        }
        Previewer.IsTurning = true;
    }

    public void Answer(bool isYes)
    {
        FindAbove<IUIStack>()?.Close(Object);
        if (isYes)
            whenYes();
    }
}
