/*
 * Completes the hint when the select control is released, but only while the hint is visible, so
 * earlier clicks don't count.
 */
using Pavuro.Client.Hints;

namespace Pavuro.Spare;

/// <summary>Disappears when the player clicks anywhere.</summary>
public sealed class FirstTimeActivatablePointerClickToSkip : FirstTimeActivatablePointer
{
    protected override void Update()
    {
        if (IsVisible && QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
            Complete();
    }
}
