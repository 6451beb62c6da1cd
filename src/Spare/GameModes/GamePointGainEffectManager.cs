namespace Pavuro.Spare;

/// <summary>
/// Tracks how many crystals the screens have already shown to the local player. Screens with a counter learn here which crystals another
/// screen has shown, and don't show them again. There is one instance per session.
/// </summary>
public sealed class GamePointGainEffectManager
{
    /// <summary>Raised with the total number when a shop or a screen after death has shown it.</summary>
    public event Action<int>? OnGamePointGainEffectShown;

    /// <inheritdoc cref="OnGamePointGainEffectShown"/>
    /// <remarks>During play.</remarks>
    public event Action<int>? OnInGamePointGainEffectShown;

    /// <remarks>In the tier progress bar.</remarks>
    public event Action<int>? OnTierProgressBarGamePointGainEffectShown;

    /// <summary>Shown in the tier progress bar. Doesn't include what was only shown during play.</summary>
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
