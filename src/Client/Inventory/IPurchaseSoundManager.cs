namespace Pavuro.Client.Inventory;

/// <summary>Asked upward by shops.</summary>
public interface IPurchaseSoundManager
{
    /// <summary>The next purchase is silent: something else will be heard for it.</summary>
    void SurpressSoundOnce();

    void PlayPurchaseSound();
}
