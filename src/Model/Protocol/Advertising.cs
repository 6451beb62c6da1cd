namespace Pavuro.Model;

// Ads and promotions. Intervals are in seconds.
public sealed partial record JoinAnswer
{
    [Key(215)] public int PostGameAdInterval { get; set; }

    [Key(225)] public string AdConsentAddress { get; set; } = "";

    [Key(236)] public bool AdTimeoutCounts { get; set; }

    [Key(234)] public int AdTimeout { get; set; }

    [Key(239)] public int AdPause { get; set; }

    /// <summary>The percentage of guests who are invited to the address below.</summary>
    [Key(228)] public int GuestPromotionShare { get; set; }

    [Key(229)] public string GuestPromotionAddress { get; set; } = "";

    [Key(230)] public bool GuestPromotionRedirects { get; set; }

    [Key(231)] public bool ElitePromotionEnabled { get; set; }

    [Key(232)] public int ElitePromotionInterval { get; set; }
}
