using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Tells guests what only players with an account have, and where to get one.</summary>
static class GuestInformation
{
    /// <summary>There is a page for it, and he can get there.</summary>
    public static bool CanSignUp =>
        QBGameControllerBase.GameSessionData is { signupURL.Length: > 0 } && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages;

    /// <param name="place">On the screen where the guest wanted it.</param>
    /// <param name="text">Translated.</param>
    public static void Show(Component place, string text)
    {
        var popups = place.FindAbove<IModalPopupCreator>();
        if (CanSignUp)
            popups?.Create(text, SignUp, TM._("Sign up?"));
        else
            popups?.Create(text, TM._("You are a guest"));
    }

    /// <param name="place">On the screen where the guest wanted one.</param>
    public static void ShowAboutTiers(Component place) => Show(place,
        TM._("Players with an account collect crystals here for tiers, which bring classes and more. Guests keep none."));

    /// <summary>For pages that are of little use to guests: as soon as one opens them, if he can do something about it.</summary>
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
