using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Also closes when a key is pressed.</summary>
public sealed class PopElementWithShortCut : PopElement
{
    public PavuroControls PavuroControl { get; set; }
}

/// <summary>Asks for confirmation before the player skips a reward.</summary>
public sealed class SkipConfirmation : Component
{
    // Set by the template.

    /// <summary>Closes the window when the player confirms.</summary>
    public PopElement? PopElement { get; set; }

    /// <summary>Has a <see cref="ConfirmationPopup"/>.</summary>
    public SceneObject? Popup { get; set; }

    public void CreateConfirmationPopup()
    {
        var question = Popup!.Copy();
        question.Get<ConfirmationPopup>()!.Initialize(TM._("You'll miss out on a lot of XP. Do you really want to skip?"),
            HandleResult, TM._("Skip?"));
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking, null, UIGroupFlags.Popup);
    }

    public void HandleResult(bool wantsToSkip, ConfirmationPopup question)
    {
        question.Pop();
        if (wantsToSkip)
            PopElement!.PopGroups();
    }
}
