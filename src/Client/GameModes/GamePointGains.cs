using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>
/// Crystals that a player takes where the server grants him none: while he builds, and as a guest. Screens show them all the same.
/// </summary>
public sealed class GamePointGains
{
    public event Action<int>? OnGain;

    public void Show(int amount)
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Edit || QBGameControllerBase.IsTouristSession)
            OnGain?.Invoke(amount);
    }
}
