namespace Pavuro.Client.Progression;

/// <summary>
/// The server's data about the benefits of members: additional experience, and the share of their earnings that they keep.
/// </summary>
public static class SubscriberRewardDataManager
{
    /// <summary>Null until the server has sent it.</summary>
    public static PavuroVatValues? VatValues
    {
        get => SessionState.Get<PerSession>().VatValues;
        set => SessionState.Get<PerSession>().VatValues = value;
    }

    /// <summary>The additional experience in percent.</summary>
    public static int GetBaseXpAmount() => SessionState.Get<PerSession>().BaseXPBonus;

    public static void SetBaseXPBonus(int bonus) => SessionState.Get<PerSession>().BaseXPBonus = bonus;

    sealed class PerSession
    {
        public PavuroVatValues? VatValues;
        public int BaseXPBonus;
    }
}
