namespace Pavuro.Client.Inventory;

/// <summary>A price, and the original price if there is a discount.</summary>
public sealed class PriceLine : Component
{
    public required Text Price { get; set; }

    /// <summary>Struck through.</summary>
    public required Text Before { get; set; }

    /// <summary>The gold icon and the text in front of the price. Both are hidden if the item is free.</summary>
    public required SceneObject Gold { get; set; }

    /// <inheritdoc cref="Gold"/>
    public SceneObject? Verb { get; set; }

    /// <summary>The discount, if there is space for it.</summary>
    public Text? Saved { get; set; }

    /// <summary>The English text for free items.</summary>
    public string Free { get; set; } = TM.N_("Claim");

    /// <param name="discount">In percent.</param>
    public void Show(int cost, int discount = 0)
    {
        int saved = AccessoryPrices.Saving(cost, discount);
        bool isFree = cost == saved;
        Price.Value = isFree ? TM._(Free) : Digits.AmountOf(cost - saved);
        Gold.SetActive(!isFree);
        Verb.OrNull()?.SetActive(!isFree);
        Before.Object.SetActive(saved > 0);
        Before.Value = Digits.AmountOf(cost);
        Saved.OrNull()?.Value = saved > 0 && !isFree ? TM.GetTextWithValues("You save {0}", Digits.AmountOf(saved)) : "";
    }
}
