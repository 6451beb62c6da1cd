namespace Pavuro.Client.Avatars;

/// <summary>
/// Reads a control for the fixed steps. At low frame rates, players release it and press it again within a frame. One step then sees it
/// released, or quick presses would count as a single long one.
/// </summary>
sealed class RepeatedPress(PavuroControls control)
{
    bool wasHeld;
    int lastFrame = -1;

    /// <summary>Returns whether the control counts as held in this fixed step.</summary>
    /// <param name="isHeld">Whether it was held since the last one.</param>
    internal bool Read(bool isHeld)
    {
        bool isFirstStep = lastFrame != Time.Frame;
        lastFrame = Time.Frame;
        return wasHeld = isHeld && !(isFirstStep && wasHeld && QBInputWrapper.GetBooleanControlDown(control));
    }
}
