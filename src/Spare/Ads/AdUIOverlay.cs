using Pavuro.Client.Ads;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>
/// Covers the game while an advertisement runs, and does nothing else: the game is still heard, and nobody can leave before the end. Sits
/// at the root of a mode's screens.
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

    public void Close() => FindAbove<IUIStack>()?.Close(shown.OrNone());

    /// <summary>Brief ones are covered like all others, and end as these do.</summary>
    public void EndBrief()
    {
    }

    protected override void OnEnable() => SessionState.Set<IAdUIManager>(this);
}
