using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// The key for jumping presses the button on which it sits, unless the keys have chosen another one. So does that for starting anew: who
/// was about to press it may have died meanwhile.
/// </summary>
public sealed class PressedByJumping : Component
{
    float shownAt;

    /// <summary>Seconds after the button has appeared. Whoever jumps on until then doesn't mean it.</summary>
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

/// <summary>Says on a button which key presses it. Fingers need none.</summary>
public sealed class NamesKey : Component
{
    public required SceneObject KeyCap { get; set; }

    protected override void OnEnable() => KeyCap.SetActive(QBGameControllerBase.PlayModeUI is not { HasKeys: false });
}
