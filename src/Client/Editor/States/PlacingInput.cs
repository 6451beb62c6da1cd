namespace Pavuro.Client.Editor;

/// <summary>What the builder does with something that hangs on the pointer though he holds no button.</summary>
sealed class PlacingInput
{
    /// <summary>Whether the button went down here: the click that chose the object doesn't place it.</summary>
    bool isPressed;

    static bool GivesUp => QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject)
        || QBInputWrapper.GetBooleanControlDown(PavuroControls.DeleteObject);

    /// <summary>The same for what is only held as long as a button is.</summary>
    internal static Placing OfHeldButton() =>
        GivesUp ? Placing.GivenUp : QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? Placing.None : Placing.PutDown;

    /// <summary>Once a frame.</summary>
    internal Placing Update()
    {
        if (GivesUp)
            return Placing.GivenUp;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
            isPressed = !Interface.IsPointerOver && !QBInputWrapper.IsAllInputSuppressed;
        return isPressed && !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? Placing.PutDown : Placing.None;
    }
}

enum Placing
{
    None,
    PutDown,
    GivenUp,
}
