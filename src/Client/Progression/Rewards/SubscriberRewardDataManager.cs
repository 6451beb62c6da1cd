namespace Pavuro.Client.Progression;

/// <summary>What subscribers get. So far only the server's numbers.</summary>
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
