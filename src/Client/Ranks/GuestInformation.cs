using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Tells guests what only players with an account have, and where to get one.</summary>
static class GuestInformation
{
    /// <param name="place">On the screen where the guest wanted it.</param>
    /// <param name="text">Translated.</param>
    public static void Show(Component place, string text)
    {
        var popups = place.FindAbove<IModalPopupCreator>();
        if (string.IsNullOrEmpty(QBGameControllerBase.GameSessionData?.signupURL))
            popups?.Create(text, TM._("You are a guest"));
        else
            popups?.Create(text, SignUp, TM._("Sign up?"));
    }

    static void SignUp(bool isWanted, ConfirmationPopup question)
    {
        question.Pop();
        if (isWanted)
            BrowserCommGotoRequests.GotoSignup();
    }
}
