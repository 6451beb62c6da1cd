namespace Pavuro.Client.Progression;

/// <summary>What subscribers get. So far only the server's numbers.</summary>
public static class SubscriberRewardDataManager
{
    /// <summary>Null before the server has sent it.</summary>
    public static PavuroVatValues? VatValues { get; set; }

    /// <summary>More experience, in percent.</summary>
    public static int BaseXPBonus { get; private set; }

    public static void SetBaseXPBonus(int bonus) => BaseXPBonus = bonus;
}
