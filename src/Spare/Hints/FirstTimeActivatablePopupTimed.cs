using Pavuro.Client.Hints;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A popup that closes by itself, once the player is there to read it.</summary>
public class FirstTimeActivatablePopupTimed : FirstTimeActivatableElementBase
{
    SceneObject? createdPopup;
    float currentTime;
    bool isUpdating;

    // Set by the template.

    public CanvasGroup? PopupTemplate { get; set; }

    public float VisibleDuration { get; set; } = 2;

    /// <summary>Part of <see cref="VisibleDuration"/>, at its end.</summary>
    public float FadeTime { get; set; } = 0.3f;

    /// <summary>All of them apply.</summary>
    public List<UIPushOption> PushOptions { get; set; } = [];

    /// <summary>Whether the time starts only when the player moves the mouse.</summary>
    public bool InputRequired { get; set; } = true;

    /// <summary>Allows windows that the popup itself has opened above it.</summary>
    public override bool CanShow => IsActiveAndEnabled && (createdPopup != null || !IsBlocked);

    protected override void OnShow() => createdPopup = Create(PopupTemplate!.Object);

    protected override void OnHide()
    {
        var popup = createdPopup;
        createdPopup = null;
        if (popup != null)
            Remove(popup);
    }

    protected virtual SceneObject Create(SceneObject template)
    {
        var popup = template.Copy();
        Push(popup, PushOptions, () =>
        {
            if (ReferenceEquals(createdPopup, popup) && IsRegistered)
                Complete();
        });
        return popup;
    }

    protected virtual void Remove(SceneObject popup) => FindAbove<IUIStack>()?.Close(popup);

    protected override void Update()
    {
        if (!IsVisible || !(isUpdating |= !InputRequired || PointerMotion.IsThere))
            return;
        currentTime += Time.Delta;
        createdPopup.OrNull()?.Get<CanvasGroup>()?.Alpha = Math.Clamp((VisibleDuration - currentTime) / FadeTime, 0, 1);
        if (currentTime >= VisibleDuration)
            Complete();
    }
}

/// <inheritdoc cref="FirstTimeActivatablePopupParentToSceneObject"/>
public sealed class FirstTimeActivatablePopupTimedParentToSceneObject : FirstTimeActivatablePopupTimed
{
    protected override SceneObject Create(SceneObject template) => template.Copy(Object);

    protected override void Remove(SceneObject popup) => popup.Destroy();
}
