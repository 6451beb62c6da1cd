using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The player's actions with hands and items in this frame. Fire is set while its control is held, the others when theirs is released.
/// </summary>
public sealed class InputToInGameAction
{
    bool isFireHeld, isPressOwed;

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
        {
            isFireHeld = isPressOwed = false;
            return;
        }
        Use = QBInputWrapper.GetBooleanControlUp(PavuroControls.Use);
        Drop = QBInputWrapper.GetBooleanControlUp(PavuroControls.DropCurrentItem);
        Holster = QBInputWrapper.GetBooleanControlUp(PavuroControls.Holster);
        bool isPressed = QBInputWrapper.GetBooleanControlDown(PavuroControls.Fire);
        // At low frame rates, players release the button and press it again within a frame. Most items fire on the release, so it takes
        // this frame, and the press counts in the next one.
        bool isPressedAgain = isFireHeld && isPressed;
        Fire = !isPressedAgain && (isPressed || isPressOwed || QBInputWrapper.GetBooleanControl(PavuroControls.Fire));
        (isFireHeld, isPressOwed) = (Fire, isPressedAgain);
    }
}
