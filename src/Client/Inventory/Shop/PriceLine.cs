namespace Pavuro.Client.Inventory;

/// <summary>What something costs, and what it would cost without a discount.</summary>
public sealed class PriceLine : Component
{
    public required Text Price { get; set; }

    /// <summary>Struck out.</summary>
    public required Text Before { get; set; }

    /// <summary>Its sign, and what stands before it: nothing is said of them where it costs nothing.</summary>
    public required SceneObject Gold { get; set; }

    /// <inheritdoc cref="Gold"/>
    public SceneObject? Verb { get; set; }

    /// <summary>How much less it is, where there is room to say so.</summary>
    public Text? Saved { get; set; }

    /// <summary>What stands there, in English, if it costs nothing.</summary>
    public string Free { get; set; } = TM.N_("Claim");

    /// <param name="discount">In percent.</param>
    public void Show(int cost, int discount = 0)
    {
        int saved = WearPrices.Saving(cost, discount);
        bool isFree = cost == saved;
        Price.Value = isFree ? TM._(Free) : Digits.AmountOf(cost - saved);
        Gold.SetActive(!isFree);
        Verb.OrNone()?.SetActive(!isFree);
        Before.Object.SetActive(saved > 0);
        Before.Value = Digits.AmountOf(cost);
        Saved.OrNone()?.Value = saved > 0 && !isFree ? TM.GetTextWithValues("You save {0}", Digits.AmountOf(saved)) : "";
    }
}
