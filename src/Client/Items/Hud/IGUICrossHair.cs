using Pavuro.Client.UI;

namespace Pavuro.Client.Items;

/// <summary>Shows where the player aims, and with what.</summary>
public interface IGUICrossHair
{
    bool Visible { get; set; }

    void UpdateCrossHair(PickupItem item);

    /// <summary>A shot has found somebody.</summary>
    void ShowHasHitEffect();
}

/// <summary>Screens of play mode that have a cross hair.</summary>
public interface IAimingUI : IPlayModeUI
{
    /// <summary>None while there is nothing to aim with.</summary>
    IGUICrossHair? CrossHair { get; }
}

public static class CrossHairs
{
    extension(IPlayModeUI screens)
    {
        public IGUICrossHair? GetCrossHair() => (screens as IAimingUI)?.CrossHair;
    }
}
