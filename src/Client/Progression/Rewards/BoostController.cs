using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Progression;

/// <summary>What the player has more of at the moment, until he dies, and what there is to be had.</summary>
public sealed class BoostController
{
    readonly Boost[] boosts;
    readonly List<Boost> activeBoosts = [];
    readonly Dictionary<BoostType, Action> onBoostTypeUpdate = [];

    public BoostController() : this(FindValue)
    {
    }

    /// <param name="valueOf">How much more the boost of a key gives, in percent.</param>
    public BoostController(Func<string, float> valueOf)
    {
        boosts =
        [
            new(BoostType.XRayVision, GameBoosterSettingType.XRayVision, TM.N_("X-ray vision"), "X-ray vision", "", valueOf),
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
        // Until a weapon is found here, or coins count.
        AllowBoost(BoostType.AmmoIntMultiplier, false);
        AllowBoost(BoostType.GameCoinsIntMultiplier, false);
    }

    /// <summary>One has come or gone.</summary>
    public event Action? BoostCountChanged;

    /// <summary>The order in which they are shown.</summary>
    public static ReadOnlySpan<BoostType> BoostPriorityList =>
    [
        BoostType.ExtraHealthFloatMultiplier, BoostType.MovementSpeedFloatMultiplier, BoostType.AmmoIntMultiplier,
        BoostType.JumpPowerFloatMultiplier,
        BoostType.GameCoinsIntMultiplier, BoostType.PoisonResistPercentage, BoostType.XRayVision,
    ];

    public IReadOnlyList<Boost> GetAllBoosts() => boosts;

    /// <summary>In the order in which he got them.</summary>
    public IReadOnlyList<Boost> GetActiveBoosts() => activeBoosts;

    /// <summary>This game offers any.</summary>
    public bool HasAvailableBoosts() => QBGameOptionDataObject.Present?.GameBoosterSettingsManager.ActiveSettingsList.Count > 0;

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

    /// <summary>His life is over.</summary>
    public void RemoveAllBoosts()
    {
        foreach (var boost in activeBoosts.ToArray())
        {
            activeBoosts.Remove(boost);
            OnBoostUpdated(boost.Type);
        }
    }

    /// <summary>The owner may have changed how strong they are, and tries them out.</summary>
    public void OnStrengthChanged()
    {
        foreach (var boost in activeBoosts.ToArray())
            onBoostTypeUpdate.GetValueOrDefault(boost.Type)?.Invoke();
    }

    public bool IsBoostActive(BoostType type) => TryGetActiveBoost(type, out _);

    /// <summary>Asked in every frame.</summary>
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

    /// <summary>The present game has, or has not, what such a boost makes more of.</summary>
    public void AllowBoost(BoostType type, bool allowed) => Find(type).AllowedForGame = allowed;

    /// <summary>Called whenever a boost of that kind comes or goes.</summary>
    public void SubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = onBoostTypeUpdate.GetValueOrDefault(type) + callback;

    public void UnSubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = (onBoostTypeUpdate.GetValueOrDefault(type) - callback)!;

    /// <summary>What this game doesn't offer has its usual strength.</summary>
    static float FindValue(string key) => QBGameOptionDataObject.Present?.FindBooster(key)?.Strength ?? 0;

    Boost Find(BoostType type) => Array.Find(boosts, boost => boost.Type == type)!;

    void OnBoostUpdated(BoostType type)
    {
        onBoostTypeUpdate.GetValueOrDefault(type)?.Invoke();
        BoostCountChanged?.Invoke();
    }
}
