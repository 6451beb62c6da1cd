using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The player's actions with hands and items in this frame. Fire is set while its control is held, the others when theirs is released.
/// </summary>
public sealed class InputToInGameAction
{
    public bool Use { get; private set; }

    /// <summary>Cleared when an item has already fired.</summary>
    public bool Fire { get; set; }

    public bool Drop { get; private set; }

    public bool Holster { get; private set; }

    /// <summary>Set by seats that have already handled fire and drop.</summary>
    public bool IgnorePickupOwner { get; set; }

    /// <summary>Call this once a frame.</summary>
    public void HandleInputState()
    {
        Use = Fire = Drop = Holster = IgnorePickupOwner = false;
        if (QBGameControllerBase.PlayModeUI is { InLobbyState: true })
            return;
        Use = QBInputWrapper.GetBooleanControlUp(PavuroControls.Use);
        Drop = QBInputWrapper.GetBooleanControlUp(PavuroControls.DropCurrentItem);
        Holster = QBInputWrapper.GetBooleanControlUp(PavuroControls.Holster);
        Fire = QBInputWrapper.GetBooleanControl(PavuroControls.Fire) || QBInputWrapper.GetBooleanControlDown(PavuroControls.Fire);
    }
}
