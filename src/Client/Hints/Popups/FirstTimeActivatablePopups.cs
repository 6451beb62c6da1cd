using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>A popup that is done when it closes.</summary>
public class FirstTimeActivatablePopup : FirstTimeActivatableElementBase
{
    public required FirstTimeEventPopup PopupTemplate { get; set; }

    /// <summary>All of them hold.</summary>
    public List<UIPushOption> PushOptions { get; set; } = [];

    public bool SkipAllowed { get; set; } = true;

    /// <summary>What it shows may lie over it.</summary>
    public override bool CanShow => IsActiveAndEnabled && (Popup != null || !IsBlocked);

    protected FirstTimeEventPopup? Popup { get; private set; }

    protected override void OnShow()
    {
        if (Popup == null)
            DoShow();
    }

    /// <summary>It gives way, and isn't done.</summary>
    protected override void OnHide()
    {
        var popup = Popup;
        Popup = null;
        popup.OrNone()?.StartFadeWithSelfPop();
    }

    protected virtual void DoShow() => PushToStack(CreatePopup());

    protected FirstTimeEventPopup CreatePopup(SceneObject? parent = null)
    {
        Popup = PopupTemplate.Object.Copy(parent).Get<FirstTimeEventPopup>()!;
        Popup.SetSkippable(SkipAllowed);
        Popup.SkipButton.OrNone()?.Clicked += SkipEvent;
        Popup.FadeIn();
        return Popup;
    }

    protected void PushToStack(FirstTimeEventPopup popup)
    {
        popup.IsOnStack = true;
        Push(popup.Object, PushOptions, () => OnPop(popup));
    }

    /// <summary>It has gone, whoever took it away.</summary>
    protected void OnPop(FirstTimeEventPopup popup)
    {
        // It has given way before. To the operator all that has gone is the same.
        if (!ReferenceEquals(Popup, popup))
            return;
        Popup = null;
        if (IsRegistered)
            Complete();
    }
}

/// <summary>The popup isn't a window of its own: it belongs to the screen on which this sits.</summary>
public class FirstTimeActivatablePopupParentToSceneObject : FirstTimeActivatablePopup
{
    protected override void DoShow()
    {
        var popup = CreatePopup(Object);
        popup.Object.GetOrAdd<FirstTimeChildDestroyedCallback>().SubscribeToOnDestroyed(() => OnPop(popup));
    }
}

/// <summary>Stays until he uses one of the keys that it names.</summary>
public sealed class FirstTimeActivatablePopupPressKeyToSkip : FirstTimeActivatableElementBase
{
    SceneObject? shown;
    float currentlifeTime;

    /// <summary>With a <see cref="FirstTimeFadeHandler"/>.</summary>
    public required SceneObject Popup { get; set; }

    /// <summary>Before that it can't have been read.</summary>
    public float MinLifeTime { get; set; } = 1;

    public List<PavuroControls> KeysToDetect { get; set; } = [];

    protected override void OnShow()
    {
        shown = Popup.Copy();
        FindAbove<IUIStack>()!.Push(shown, UIPushOption.None, null, UIGroupFlags.Popup);
    }

    protected override void OnHide()
    {
        FindAbove<IUIStack>()?.Close(shown.OrNone());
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

/// <summary>Somebody is there who looks around, or walks on without that.</summary>
static class PointerMotion
{
    static readonly string[] axes = ["Mouse X", "Mouse Y", "Horizontal", "Vertical"];

    internal static bool IsThere => axes.Any(static axis => QBInputWrapper.GetAxis(axis) != 0);
}
