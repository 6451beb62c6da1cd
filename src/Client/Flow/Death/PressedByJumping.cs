using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The key for jumping presses the button on which it sits, unless the keys have chosen another one.</summary>
public sealed class PressedByJumping : Component
{
    /// <summary>Names the key. Fingers need none. The template names it.</summary>
    public SceneObject? KeyCap { get; set; }

    protected override void OnEnable() => KeyCap.OrNone()?.SetActive(QBGameControllerBase.PlayModeUI is not PlayModeController);

    protected override void Update()
    {
        if (Interface.Selected == null && QBInputWrapper.GetBooleanControlDown(PavuroControls.Jump)
            && Get<Button>() is { IsInteractable: true } button && FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != true)
            button.Click();
    }
}
