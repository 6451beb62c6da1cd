namespace Pavuro.Client.Editor;

/// <summary>Input for an object that follows the pointer while no button is held.</summary>
sealed class PlacingInput
{
    /// <summary>Whether the button was pressed here. The click that selected the object must not place it.</summary>
    bool isPressed;

    static bool GivesUp =>
        QBInputWrapper.GetShortcutDown(PavuroControls.LeaveObject) || QBInputWrapper.GetShortcutDown(PavuroControls.DeleteObject);

    /// <summary>Input for an object that is placed when the button is released.</summary>
    internal static Placing OfHeldButton() =>
        GivesUp ? Placing.GivenUp : QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? Placing.None : Placing.PutDown;

    /// <summary>Call this once a frame.</summary>
    internal Placing Update()
    {
        if (GivesUp)
            return Placing.GivenUp;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
            isPressed = !Interface.IsPointerOver && !QBInputWrapper.IsAllInputSuppressed;
        // After a quick click, the pointer has already moved on in the next frame.
        bool isReleased = QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect)
            || !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        return isPressed && isReleased ? Placing.PutDown : Placing.None;
    }
}

enum Placing
{
    None,
    PutDown,
    GivenUp,
}
