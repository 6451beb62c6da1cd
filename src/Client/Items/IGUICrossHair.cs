namespace Pavuro.Client.Items;

/// <summary>Shows where the player aims, and with what.</summary>
public interface IGUICrossHair
{
    bool Visible { get; set; }

    void UpdateCrossHair(PickupItem item);

    /// <summary>A shot has found somebody.</summary>
    void ShowHasHitEffect();
}
