using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Asks before the player leaves the game.</summary>
public sealed class CloseApp : Component
{
    /// <summary>With a <see cref="ConfirmationPopup"/>. The scene names it.</summary>
    public SceneObject? CloseAppPopupTemplate { get; set; }

    public void Close()
    {
        var question = CloseAppPopupTemplate!.Copy();
        question.Get<ConfirmationPopup>()!.Initialize(TM._("Are you sure you want to return to Pavuro?"), OnQuitDialogueResponse,
            TM._("Quit Game?"));
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
    }

    static void OnQuitDialogueResponse(bool wantsToQuit, ConfirmationPopup question)
    {
        question.Pop();
        if (wantsToQuit)
            QBGameControllerBase.ApplicationQuit(null);
    }
}
