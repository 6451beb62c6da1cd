using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Tells guests which features require an account, and how to get one.</summary>
static class GuestInformation
{
    /// <summary>Whether there is a sign-up page and the player can open it.</summary>
    public static bool CanSignUp =>
        QBGameControllerBase.GameSessionData is { signupURL.Length: > 0 } && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages;

    /// <param name="place">Any element of the screen on which the guest tried to use the feature.</param>
    /// <param name="text">The translated text.</param>
    public static void Show(Component place, string text)
    {
        var popups = place.FindAbove<IModalPopupCreator>();
        if (CanSignUp)
            popups?.Create(text, SignUp, TM._("Sign up?"));
        else
            popups?.Create(text, TM._("You are a guest"));
    }

    /// <param name="place">Any element of the screen on which the guest tried to use tiers.</param>
    public static void ShowAboutTiers(Component place) => Show(place,
        TM._("Players with an account collect crystals here for tiers, which bring classes and more. Guests keep none."));

    /// <summary>For pages that aren't useful to guests: shows the information when a guest opens them and is able to sign up.</summary>
    public static void Offer(Component place)
    {
        if (QBGameControllerBase.IsTouristSession && CanSignUp)
            ShowAboutTiers(place);
    }

    static void SignUp(bool isWanted, ConfirmationPopup question)
    {
        question.Pop();
        if (isWanted)
            BrowserCommGotoRequests.GotoSignup();
    }
}
