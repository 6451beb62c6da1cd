using Pavuro.Client.Ads;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>
/// Covers the game while an advertisement runs. The game stays audible, and the player can't leave before the end. Belongs at the root of a
/// mode's screens.
/// </summary>
public sealed class AdUIOverlay : Component, IAdUIManager
{
    SceneObject? shown;

    public required SceneObject AdBackground { get; set; }

    public bool AdShowing => shown != null;

    public bool Show(float? briefSeconds, Action skip, Action gone)
    {
        if (FindAbove<IUIStack>() is not { StackReady: true } stack)
            return false;
        shown = AdBackground.Copy();
        stack.Push(shown, UIPushOption.InvisibleBlocker, () =>
        {
            shown = null;
            gone();
        }, UIGroupFlags.Popup);
        return true;
    }

    public void Close() => FindAbove<IUIStack>()?.Close(shown.OrNull());

    /// <summary>Does nothing, because short advertisements are covered and end like all others.</summary>
    public void EndBrief()
    {
    }

    protected override void OnEnable() => SessionState.Set<IAdUIManager>(this);
}
