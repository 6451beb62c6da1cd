using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>
/// Crystals that a player takes where the server grants him none: while he builds, and as a guest. Screens show them all the same.
/// </summary>
public sealed class FakeGamePointGainEffectManager
{
    public event Action<int>? OnFakeGamePointGainEffect;

    public void FakeGainEffect(int amount)
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Edit || QBGameControllerBase.IsTouristSession)
            OnFakeGamePointGainEffect?.Invoke(amount);
    }
}
