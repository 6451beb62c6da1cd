namespace Pavuro.Client.Editor;

/// <summary>What the builder does with something that hangs on the pointer though he holds no button.</summary>
sealed class PlacingInput
{
    /// <summary>Pixels that a mouse may tremble on its table.</summary>
    const float Tremor = 3;

    /// <summary>The button or key went down here: the one that chose the thing isn't the one that puts it down.</summary>
    bool isPressed;

    float moved;

    /// <summary>The mouse rests: he builds with the keys.</summary>
    internal bool IsByKeys => moved <= Tremor;

    static bool GivesUp => QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject)
        || QBInputWrapper.GetBooleanControlDown(PavuroControls.DeleteObject);

    /// <summary>The same for what is only held as long as a button is.</summary>
    internal static Placing OfHeldButton() =>
        GivesUp ? Placing.GivenUp : QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? Placing.None : Placing.PutDown;

    /// <summary>Once a frame.</summary>
    internal Placing Update()
    {
        QBInputWrapper.TakeKeysFor(PavuroControls.PutObjectDown, PavuroControls.PutObjectDown);
        moved += Input.PointerMotion.Length();
        if (GivesUp)
            return Placing.GivenUp;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect))
            (isPressed, moved) = (!Interface.IsPointerOver && !QBInputWrapper.IsAllInputSuppressed, float.PositiveInfinity);
        isPressed |= QBInputWrapper.GetBooleanControlDown(PavuroControls.PutObjectDown);
        return isPressed && !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect)
            && !QBInputWrapper.GetBooleanControl(PavuroControls.PutObjectDown)
            ? Placing.PutDown : Placing.None;
    }
}

enum Placing
{
    None,
    PutDown,
    GivenUp,
}
