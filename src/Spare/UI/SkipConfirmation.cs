using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>For buttons that a key presses, too.</summary>
public sealed class PopElementWithShortCut : PopElement
{
    public PavuroControls PavuroControl { get; set; }
}

/// <summary>Asks before a reward is thrown away.</summary>
public sealed class SkipConfirmation : Component
{
    // The template names these.

    /// <summary>Does the skipping.</summary>
    public PopElement? PopElement { get; set; }

    /// <summary>With a <see cref="ConfirmationPopup"/>.</summary>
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
