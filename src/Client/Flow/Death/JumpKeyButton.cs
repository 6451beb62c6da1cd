using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Presses its button with the jump key, unless another control has the keyboard focus. The respawn key also works, because the player may
/// have died just before pressing it.
/// </summary>
public sealed class JumpKeyButton : Component
{
    float shownAt;

    /// <summary>Seconds after the button has appeared during which keys are ignored, because they were still meant for the game.</summary>
    public float Unheard { get; set; }

    protected override void OnEnable() => shownAt = Time.Now;

    protected override void Update()
    {
        if (Time.Now - shownAt >= Unheard && Interface.Selected == null
            && (QBInputWrapper.GetBooleanControlDown(PavuroControls.Jump) || QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn))
            && Get<Button>() is { IsInteractable: true } button && FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != true)
            button.Click();
    }
}

/// <summary>Shows which key presses the button. Hidden on touch screens.</summary>
public sealed class ButtonKeyLabel : Component
{
    public required SceneObject KeyCap { get; set; }

    protected override void OnEnable() => KeyCap.SetActive(QBGameControllerBase.PlayModeUI is not { HasKeys: false });
}
