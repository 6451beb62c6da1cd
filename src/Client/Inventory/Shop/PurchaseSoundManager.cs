using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Plays a sound after a successful purchase.</summary>
public sealed class PurchaseSoundManager : Component, IPurchaseSoundManager
{
    QBNetworkGame? game;
    bool surpressSound;

    public required AudioSource PurchaseSound { get; set; }

    public void SurpressSoundOnce() => surpressSound = true;

    public void PlayPurchaseSound() => PurchaseSound.Play();

    protected override void Start()
    {
        game = QBGameControllerBase.GameOrNull;
        if (game is not null)
            game.PurchaseProductResponseHandler += OnPurchase;
    }

    protected override void OnDestroy()
    {
        if (game is not null)
            game.PurchaseProductResponseHandler -= OnPurchase;
    }

    void OnPurchase(int returnCode, IDictionary<byte, object?>? product)
    {
        if (surpressSound)
            surpressSound = false;
        else if (returnCode == 0)
            PlayPurchaseSound();
    }
}

/// <summary>Implemented above shops in the hierarchy.</summary>
public interface IPurchaseSoundManager
{
    /// <summary>Mutes the next purchase, because another sound is played for it.</summary>
    void SurpressSoundOnce();

    void PlayPurchaseSound();
}
