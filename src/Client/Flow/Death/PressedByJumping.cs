namespace Pavuro.Client.Flow;

/// <summary>The key for jumping presses the button on which it sits, unless the keys have chosen another one.</summary>
public sealed class PressedByJumping : Component
{
    protected override void Update()
    {
        if (Interface.Selected == null && QBInputWrapper.GetBooleanControlDown(PavuroControls.Jump)
            && Get<Button>() is { IsInteractable: true } button)
            button.Click();
    }
}
