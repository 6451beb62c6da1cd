namespace Pavuro.Client.Progression;

/// <summary>
/// The server's data about the benefits of members: additional experience, and the share of their earnings that they keep.
/// </summary>
public static class SubscriberRewardDataManager
{
    /// <summary>Null until the server has sent it.</summary>
    public static PavuroVatValues? VatValues
    {
        get => SessionState.Get<Kept>().VatValues;
        set => SessionState.Get<Kept>().VatValues = value;
    }

    /// <summary>The additional experience in percent.</summary>
    public static int GetBaseXpAmount() => SessionState.Get<Kept>().BaseXPBonus;

    public static void SetBaseXPBonus(int bonus) => SessionState.Get<Kept>().BaseXPBonus = bonus;

    sealed class Kept
    {
        public PavuroVatValues? VatValues;
        public int BaseXPBonus;
    }
}
