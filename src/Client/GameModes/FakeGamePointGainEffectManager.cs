using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>
/// Shows crystals that aren't granted by the server: players see them in the same way while they build or play as guests.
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
