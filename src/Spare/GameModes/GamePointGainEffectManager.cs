namespace Pavuro.Spare;

/// <summary>
/// How many of a player's crystals his screens have shown to him. Those that count them for him learn here what he has seen elsewhere, and
/// needn't show it again. One lasts as long as its session.
/// </summary>
public sealed class GamePointGainEffectManager
{
    /// <summary>Told with all that there are: shown in a shop, or after a death.</summary>
    public event Action<int>? OnGamePointGainEffectShown;

    /// <inheritdoc cref="OnGamePointGainEffectShown"/>
    /// <remarks>During play.</remarks>
    public event Action<int>? OnInGamePointGainEffectShown;

    /// <inheritdoc cref="OnGamePointGainEffectShown"/>
    /// <remarks>On the way to the next tier.</remarks>
    public event Action<int>? OnTierProgressBarGamePointGainEffectShown;

    /// <summary>On the way to the next tier; what is shown during play doesn't count there.</summary>
    public int GamePointAmountShown { get; private set; }

    public void HaveShownGamePointGainEffect(int amount)
    {
        GamePointAmountShown = amount;
        OnGamePointGainEffectShown?.Invoke(amount);
    }

    public void HaveShownInGamePointGainEffect(int amount) => OnInGamePointGainEffectShown?.Invoke(amount);

    public void HaveShownTierProgressBarGamePointGainEffect(int amount)
    {
        GamePointAmountShown = amount;
        OnTierProgressBarGamePointGainEffectShown?.Invoke(amount);
    }
}
