using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Shows a handful of things to wear to somebody who doesn't know the shop yet. A click on one leads there.</summary>
public sealed class NewThings : Component
{
    // The template names these.

    public SceneObject Row { get; set; } = null!;

    public GoodsCell CellTemplate { get; set; } = null!;

    public void Show(IEnumerable<AccessoryData> things)
    {
        foreach (var thing in things)
            CellTemplate.Object.Copy(Row).Get<GoodsCell>()!.Show(thing, this.FindBody(), isInBundle: false);
    }

    public void Open(AccessoryData thing)
    {
        var windows = FindAbove<SharedWindows>();
        FindAbove<IUIStack>()?.Close(Object);
        windows.OrNone()?.Open<AccessoryShop>(shop => shop.StartingAccessory = thing);
    }
}
