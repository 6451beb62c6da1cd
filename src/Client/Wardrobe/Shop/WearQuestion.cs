using Pavuro.Client.Avatar;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Asks or tells something about a thing to wear, and shows which one is meant.</summary>
public sealed class WearQuestion : Component
{
    Action? whenYes, whenNo;

    // The template names these.

    public Text Name { get; set; } = null!;

    public Text Text { get; set; } = null!;

    public Text Yes { get; set; } = null!;

    public Text No { get; set; } = null!;

    /// <summary>The thing, on its background.</summary>
    public SceneObject Card { get; set; } = null!;

    public RarityBackground Background { get; set; } = null!;

    public WearPreviewer Previewer { get; set; } = null!;

    public GoodsLabel Label { get; set; } = null!;

    /// <summary>Beside what it was before.</summary>
    public PriceLine Price { get; set; } = null!;

    public TimeLeft TimeLeft { get; set; } = null!;

    /// <param name="yes">On the button; null where there is nothing to be decided.</param>
    public void Show(string name, string text, string? yes, Action? whenYes, Action? whenNo)
    {
        (this.whenYes, this.whenNo) = (whenYes, whenNo);
        (Name.Value, Text.Value, Yes.Value) = (name, text, yes ?? "");
        No.Value = yes is null ? TM._("OK") : TM._("Not now");
        Yes.Object.Parent!.SetActive(yes is not null);
        foreach (var part in (SceneObject[])[Card, Label.Object, Price.Object, TimeLeft.Object])
            part.SetActive(false);
    }

    public WearQuestion About(AccessoryData accessory, QBBody? body)
    {
        Card.SetActive(true);
        Background.Show(accessory);
        GoodsCell.ShowOn(Previewer, accessory, body);
        Previewer.IsTurning = true;
        return this;
    }

    /// <summary>He is to pay for that one.</summary>
    public WearQuestion Offer(AccessoryData accessory)
    {
        Label.Object.SetActive(true);
        Label.Show(accessory);
        return Offer(accessory.Cost, accessory.Discount, accessory.TimeLimit);
    }

    /// <inheritdoc cref="Offer(AccessoryData)"/>
    public WearQuestion Offer(int cost, int discount, AccessoryTimelimit limit)
    {
        // The question itself says what it costs.
        Price.Object.SetActive(WearPrices.Saving(cost, discount) > 0);
        Price.Show(cost, discount);
        TimeLeft.Show(limit);
        return this;
    }

    public void Answer(bool isYes)
    {
        FindAbove<IUIStack>()?.Close(Object);
        (isYes ? whenYes : whenNo)?.Invoke();
    }
}
