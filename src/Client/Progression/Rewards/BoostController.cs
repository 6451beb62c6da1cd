using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Progression;

/// <summary>All boosts, and those that the player has until they die.</summary>
public sealed class BoostController
{
    readonly Boost[] boosts;
    readonly List<Boost> activeBoosts = [];
    readonly Dictionary<BoostType, Action> onBoostTypeUpdate = [];

    public BoostController() : this(FindValue)
    {
    }

    /// <param name="valueOf">Returns the strength of the boost with the given key, in percent.</param>
    public BoostController(Func<string, float> valueOf)
    {
        boosts =
        [
            new(BoostType.XRayVision, GameBoosterSettingType.XRayVision, TM.N_("X-ray vision"), TM.N_("Shows enemies behind walls"),
                "", valueOf),
            new(BoostType.AmmoIntMultiplier, GameBoosterSettingType.Ammo, TM.N_("Ammo"), TM.N_("x2 Ammo"),
                TM.N_("Ammo Percentage"), valueOf),
            new(BoostType.MovementSpeedFloatMultiplier, GameBoosterSettingType.Speed, TM.N_("Speed"), TM.N_("+{0}% Speed"),
                TM.N_("Speed Percentage"), valueOf),
            new(BoostType.GameCoinsIntMultiplier, GameBoosterSettingType.GameCoinBoost, TM.N_("Coins"), TM.N_("x2 Gamecoins"),
                TM.N_("Coin Percentage"), valueOf),
            new(BoostType.ExtraHealthFloatMultiplier, GameBoosterSettingType.Health, TM.N_("Health"), TM.N_("+{0}% HP"),
                TM.N_("HP Percentage"), valueOf),
            new(BoostType.JumpPowerFloatMultiplier, GameBoosterSettingType.JumpPower, TM.N_("Jump"), TM.N_("+{0}% Jump"),
                TM.N_("Jump Percentage"), valueOf),
            new(BoostType.PoisonResistPercentage, GameBoosterSettingType.PoisonResist, TM.N_("Poison Resist"), TM.N_("+{0}% Poison Resist"),
                "Poison Resist", valueOf),
        ];
        // Until the game turns out to have weapons or use coins.
        AllowBoost(BoostType.AmmoIntMultiplier, false);
        AllowBoost(BoostType.GameCoinsIntMultiplier, false);
    }

    /// <summary>Called when a boost has been activated or removed.</summary>
    public event Action? BoostCountChanged;

    /// <summary>The order in which boosts are shown.</summary>
    public static ReadOnlySpan<BoostType> BoostPriorityList =>
    [
        BoostType.ExtraHealthFloatMultiplier, BoostType.MovementSpeedFloatMultiplier, BoostType.AmmoIntMultiplier,
        BoostType.JumpPowerFloatMultiplier,
        BoostType.GameCoinsIntMultiplier, BoostType.PoisonResistPercentage, BoostType.XRayVision,
    ];

    public IReadOnlyList<Boost> GetAllBoosts() => boosts;

    /// <summary>In order of activation.</summary>
    public IReadOnlyList<Boost> GetActiveBoosts() => activeBoosts;

    /// <summary>Whether this game offers boosts.</summary>
    public bool HasAvailableBoosts() => QBGameOptionDataObject.Present?.GameBoosterSettingsManager.ActiveSettingsList.Count > 0;

    /// <summary>
    /// The boosts that end with the player's life. Players who have died may already get others for the next one, for example because an ad
    /// has just ended.
    /// </summary>
    public IReadOnlyList<Boost> EndingBoosts { get; private set; } = [];

    /// <summary>Call this when the player has died.</summary>
    public void OnDeath() => EndingBoosts = [.. activeBoosts];

    public void ActivateBoost(BoostType type)
    {
        if (IsBoostActive(type))
        {
            Log.Warning($"Boost: {type}. Active boosts: {string.Join(", ", activeBoosts.Select(static boost => boost.Type))}");
            Log.Error("Trying to activate boost, but boost is already active.");
            return;
        }
        activeBoosts.Add(Find(type));
        OnBoostUpdated(type);
    }

    /// <summary>Call this when the player continues without their <see cref="EndingBoosts"/>.</summary>
    public void RemoveEndingBoosts()
    {
        var lost = EndingBoosts;
        EndingBoosts = [];
        foreach (var boost in lost)
            if (activeBoosts.Remove(boost))
                OnBoostUpdated(boost.Type);
    }

    public void RemoveAllBoosts()
    {
        OnDeath();
        RemoveEndingBoosts();
    }

    /// <summary>Call this when the owner may have changed the strengths, which they can test immediately.</summary>
    public void OnStrengthChanged()
    {
        foreach (var boost in activeBoosts.ToArray())
            onBoostTypeUpdate.GetValueOrDefault(boost.Type)?.Invoke();
    }

    public bool IsBoostActive(BoostType type) => TryGetActiveBoost(type, out _);

    /// <summary>Called every frame, so it doesn't allocate.</summary>
    public bool TryGetActiveBoost(BoostType type, [NotNullWhen(true)] out Boost? boost)
    {
        boost = null;
        foreach (var active in activeBoosts)
            if (active.Type == type)
                boost = active;
        return boost is not null;
    }

    public bool TryGetBoost(BoostType type, [NotNullWhen(true)] out Boost? boost) =>
        (boost = Array.Find(boosts, known => known.Type == type)) is not null;

    /// <summary>Sets whether the boost has an effect in this game.</summary>
    public void AllowBoost(BoostType type, bool allowed) => Find(type).AllowedForGame = allowed;

    /// <summary>The callback is called whenever a boost of this kind is activated, removed or changes its strength.</summary>
    public void SubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = onBoostTypeUpdate.GetValueOrDefault(type) + callback;

    public void UnSubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = (onBoostTypeUpdate.GetValueOrDefault(type) - callback)!;

    /// <summary>Boosts that this game doesn't offer have their default strength.</summary>
    static float FindValue(string key) => QBGameOptionDataObject.Present?.FindBooster(key)?.Strength ?? 0;

    Boost Find(BoostType type) => Array.Find(boosts, boost => boost.Type == type)!;

    void OnBoostUpdated(BoostType type)
    {
        onBoostTypeUpdate.GetValueOrDefault(type)?.Invoke();
        BoostCountChanged?.Invoke();
    }
}
