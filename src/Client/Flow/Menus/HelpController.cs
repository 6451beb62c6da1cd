/*
 * Pushes a copy of the help window onto the UI stack and suppresses all input every frame, from
 * the click until the window's close callback runs.
 */
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Shows which key does what.</summary>
public sealed class HelpController : Component
{
    bool pressed;

    /// <summary>The scene names it.</summary>
    public SceneObject? HelpScreen { get; set; }

    public void OnClick()
    {
        pressed = true;
        FindAbove<IUIStack>()?.Push(HelpScreen!.Copy(), UIPushOption.Blocking, OnClosed, UIGroupFlags.Popup);
    }

    protected override void Update()
    {
        if (pressed)
            QBInputWrapper.SuppressAllInput();
    }

    void OnClosed() => pressed = false;
}
