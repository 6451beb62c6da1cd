using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>
/// Crystals that a player takes where the server grants him none: while he builds, and as a guest. Screens show them all the same.
/// </summary>
public sealed class FakeGamePointGainEffectManager
{
    public event Action<int>? OnFakeGamePointGainEffect;

    static bool ShouldShowFakeGainEffect => QBGameControllerBase.GameMode == QBGameMode.Edit || QBGameControllerBase.IsTouristSession;

    public void FakeGainEffect(int amount)
    {
        if (ShouldShowFakeGainEffect)
            OnFakeGamePointGainEffect?.Invoke(amount);
    }
}
