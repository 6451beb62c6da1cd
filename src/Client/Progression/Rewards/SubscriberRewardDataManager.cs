namespace Pavuro.Client.Progression;

/// <summary>What the server tells of subscribers: how much more they learn, and how much of their earnings they keep.</summary>
public static class SubscriberRewardDataManager
{
    /// <summary>Null before the server has sent it.</summary>
    public static PavuroVatValues? VatValues
    {
        get => SessionState.Get<Kept>().VatValues;
        set => SessionState.Get<Kept>().VatValues = value;
    }

    /// <summary>More experience, in percent.</summary>
    public static int GetBaseXpAmount() => SessionState.Get<Kept>().BaseXPBonus;

    public static void SetBaseXPBonus(int bonus) => SessionState.Get<Kept>().BaseXPBonus = bonus;

    sealed class Kept
    {
        public PavuroVatValues? VatValues;
        public int BaseXPBonus;
    }
}
