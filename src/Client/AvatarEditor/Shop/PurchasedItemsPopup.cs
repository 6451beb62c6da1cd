using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Shows the bought accessories one after another, then closes automatically.</summary>
public sealed class PurchasedItemsPopup : Component
{
    /// <summary>The total time for each accessory, and the duration of its animation.</summary>
    const float Seconds = 1.8f, BounceSeconds = 0.55f;

    static readonly Curve bounce = Curve.Smooth((0, 0), (0.55f, 1.12f), (0.8f, 0.97f), (1, 1)),
        fade = Curve.Smooth((0, 0), (0.1f, 1), (0.88f, 1), (1, 0));

    AccessoryData[] things = [];
    AccessoryShop? shop;
    int shown = -1;
    float time;

    /// <summary>Covers the whole screen.</summary>
    public required RarityBackground Background { get; set; }

    /// <summary>The preview and name, which are scaled together.</summary>
    public required CanvasGroup Middle { get; set; }

    public required OutfitPreviewer Previewer { get; set; }

    public required Text Name { get; set; }

    /// <param name="whenSeen">Also called if the player closes the window early.</param>
    internal static void Show(Component place, PurchasedItemsPopup template, AccessoryData[] things, Action whenSeen)
    {
        var shop = place.FindAbove<AccessoryShop>();
        var window = template.Object.Copy();
        (window.Get<PurchasedItemsPopup>()!.things, window.Get<PurchasedItemsPopup>()!.shop) = (things, shop);
        place.FindAbove<IUIStack>()!.Push(window, UIPushOption.Blocking, () =>
        {
            if (shop != null)
                whenSeen();
        }, UIGroupFlags.Popup);
    }

    public void Skip() => time = Seconds;

    protected override void Update()
    {
        if (shown >= 0)
            time += Time.Delta;
        if (shown < 0 || time >= Seconds)
        {
            if (++shown >= things.Length)
            {
                FindAbove<IUIStack>()?.Close(Object);
                Enabled = false;
                return;
            }
            time = 0;
            var thing = things[shown];
            Name.Value = TM._(thing.Name);
            Background.Show(thing, shown > 0 ? BounceSeconds : 0);
            ShopItemCell.ShowOn(Previewer, thing, shop.OrNull()?.Body);
            // Without a frame, a partial view of the avatar would look cut off.
            (Previewer.View, Previewer.IsTurning) = (OutfitView.Whole with { Yaw = Previewer.View.Yaw }, true);
        }
        Middle.Transform.LocalScale = new(bounce.Evaluate(MathF.Min(1, time / BounceSeconds)));
        Middle.Alpha = fade.Evaluate(time / Seconds);
    }
}
