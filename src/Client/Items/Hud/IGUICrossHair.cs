using Pavuro.Client.UI;

namespace Pavuro.Client.Items;

/// <summary>Shows where the player aims, and the state of the weapon.</summary>
public interface IGUICrossHair
{
    bool Visible { get; set; }

    void UpdateCrossHair(PickupItem item);

    /// <summary>Shows that a shot has hit a target.</summary>
    void ShowHasHitEffect();
}

/// <summary>The screens of a play mode with a crosshair.</summary>
public interface IAimingUI : IPlayModeUI
{
    /// <summary>Null while there is nothing to aim with.</summary>
    IGUICrossHair? CrossHair { get; }
}

public static class CrossHairs
{
    extension(IPlayModeUI screens)
    {
        public IGUICrossHair? GetCrossHair() => (screens as IAimingUI)?.CrossHair;
    }
}
