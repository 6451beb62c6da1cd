using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

/// <summary>
/// What the player does with hands and items in this frame. Fire lasts while its control is held; the others come when theirs is let go.
/// </summary>
public sealed class InputToInGameAction
{
    public bool Use { get; private set; }

    /// <summary>Cleared by whoever has fired already.</summary>
    public bool Fire { get; set; }

    public bool Drop { get; private set; }

    public bool Holster { get; private set; }

    /// <summary>Set by a seat that has handled fire and drop itself.</summary>
    public bool IgnorePickupOwner { get; set; }

    /// <summary>Once a frame.</summary>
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
