using Pavuro.Client.Ads;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Asks before the player leaves the game.</summary>
public sealed class CloseApp : Component
{
    /// <summary>With a <see cref="ConfirmationPopup"/>.</summary>
    public required SceneObject CloseAppPopupTemplate { get; set; }

    public void Close()
    {
        var question = CloseAppPopupTemplate.Copy();
        question.Get<ConfirmationPopup>()!.Initialize(Explain(), OnQuitDialogueResponse, TM._("Quit Game?"));
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
    }

    /// <summary>Where whoever runs the server wants one, and not too soon after another.</summary>
    static bool IsAdDue => QBClientSettings.PostGameInterstitialEnabled && !QBClientSettings.IsSubscriber
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true } ads
        && ads.TimeSinceLastAd.TotalSeconds > QBClientSettings.PostGameInterstitialIntervalInSeconds;

    /// <summary>Without a page that he returns to he reads what ends and what stays his.</summary>
    static string Explain() =>
        QBGameControllerBase.Game.PavuroMainpageURL.Length > 0 ? TM._("Are you sure you want to return to Pavuro?")
        : QBGameControllerBase.GameMode == QBGameMode.Edit ? TM._("Everything that you have built is saved.")
        : QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? TM._("Your avatar is saved as it is now.")
        : QBGameControllerBase.IsTouristSession ? TM._("You are a guest here: nothing of this game is kept.")
        : QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible) switch
        {
            0 => TM._("Your score and coins of this round are lost. Levels, gold and crystals stay yours."),
            1 => TM._("Your star of this round is lost. Levels, gold and crystals stay yours."),
            var stars => TM.GetTextWithValues("Your {0} stars of this round are lost. Levels, gold and crystals stay yours.", stars),
        };

    static void OnQuitDialogueResponse(bool wantsToQuit, ConfirmationPopup question)
    {
        question.Pop();
        if (wantsToQuit && IsAdDue)
            QBGameControllerBase.AdManager!.RequestInterstitial(static _ => QBGameControllerBase.ApplicationQuit(null), AdContext.CloseApp);
        else if (wantsToQuit)
            QBGameControllerBase.ApplicationQuit(null);
    }
}
