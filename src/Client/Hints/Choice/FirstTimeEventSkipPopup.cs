using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Asks for confirmation when the player skips a hint for the first time. After that, one click is enough.</summary>
public sealed class FirstTimeEventSkipPopup : Component
{
    FirstTimeActivatableElementBase? targetElement;
    FirstTimeEvent eventToSkip;

    public void Initialize(FirstTimeEvent eventToSkip, FirstTimeActivatableElementBase targetElement) =>
        (this.eventToSkip, this.targetElement) = (eventToSkip, targetElement);

    public void Ok()
    {
        FirstTimeEventManager.Note(FirstTimeEvent.SkipEvent);
        FirstTimeEventManager.Note(eventToSkip);
        targetElement.OrNull()?.Destroy();
        Cancel();
    }

    public void Cancel() => FindAbove<IUIStack>()?.Close(Object);
}
