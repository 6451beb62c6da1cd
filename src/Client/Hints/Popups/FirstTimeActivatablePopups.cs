using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>A popup that is completed when it closes.</summary>
public class FirstTimeActivatablePopup : FirstTimeActivatableElementBase
{
    public required FirstTimeEventPopup PopupTemplate { get; set; }

    /// <summary>All of them are applied.</summary>
    public List<UIPushOption> PushOptions { get; set; } = [];

    public bool SkipAllowed { get; set; } = true;

    /// <summary>Windows opened by the popup may cover it.</summary>
    public override bool CanShow => IsActiveAndEnabled && (Popup != null || !IsBlocked);

    protected FirstTimeEventPopup? Popup { get; private set; }

    protected override void OnShow()
    {
        if (Popup == null)
            DoShow();
    }

    /// <summary>Hides the popup without completing it.</summary>
    protected override void OnHide()
    {
        var popup = Popup;
        Popup = null;
        popup.OrNull()?.StartFadeWithSelfPop();
    }

    protected virtual void DoShow() => PushToStack(CreatePopup());

    protected FirstTimeEventPopup CreatePopup(SceneObject? parent = null)
    {
        Popup = PopupTemplate.Object.Copy(parent).Get<FirstTimeEventPopup>()!;
        Popup.SetSkippable(SkipAllowed);
        Popup.SkipButton.OrNull()?.Clicked += SkipEvent;
        Popup.FadeIn();
        return Popup;
    }

    protected void PushToStack(FirstTimeEventPopup popup)
    {
        popup.IsOnStack = true;
        Push(popup.Object, PushOptions, () => OnPop(popup));
    }

    /// <summary>Called when the popup was removed, for any reason.</summary>
    protected void OnPop(FirstTimeEventPopup popup)
    {
        // It was hidden before. Compares references, because destroyed objects are equal with ==.
        if (!ReferenceEquals(Popup, popup))
            return;
        Popup = null;
        if (IsRegistered)
            Complete();
    }
}

/// <summary>The popup isn't a separate window, but a part of the screen to which this hint belongs.</summary>
public class FirstTimeActivatablePopupParentToSceneObject : FirstTimeActivatablePopup
{
    protected override void DoShow()
    {
        var popup = CreatePopup(Object);
        popup.Object.GetOrAdd<FirstTimeChildDestroyedCallback>().SubscribeToOnDestroyed(() => OnPop(popup));
    }
}

/// <summary>Stays until the player uses one of the given keys.</summary>
public sealed class FirstTimeActivatablePopupPressKeyToSkip : FirstTimeActivatableElementBase
{
    SceneObject? shown;
    float currentlifeTime;

    /// <summary>Has a <see cref="FirstTimeFadeHandler"/> component.</summary>
    public required SceneObject Popup { get; set; }

    /// <summary>In seconds. Earlier input is ignored, because the player can't have read the text yet.</summary>
    public float MinLifeTime { get; set; } = 1;

    public List<PavuroControls> KeysToDetect { get; set; } = [];

    protected override void OnShow()
    {
        shown = Popup.Copy();
        FindAbove<IUIStack>()!.Push(shown, UIPushOption.None, null, UIGroupFlags.Popup);
    }

    protected override void OnHide()
    {
        FindAbove<IUIStack>()?.Close(shown.OrNull());
        shown = null;
    }

    protected override void Update()
    {
        if (!IsVisible)
            return;
        currentlifeTime += Time.Delta;
        if (currentlifeTime >= MinLifeTime && KeysToDetect.Exists(QBInputWrapper.GetBooleanControl))
            Complete();
    }
}

/// <summary>Detects players who look around or move.</summary>
static class PointerMotion
{
    static readonly string[] axes = ["Mouse X", "Mouse Y", "Horizontal", "Vertical"];

    internal static bool IsThere => axes.Any(static axis => QBInputWrapper.GetAxis(axis) != 0);
}
