using Pavuro.Client.Ads;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Asks for confirmation before the player leaves the game.</summary>
public sealed class CloseApp : Component
{
    SceneObject? question;

    /// <summary>The number of players on the server that ends with this program, including the local player. Set by the program.</summary>
    [OutlivesSessions("The server continues to run between sessions.")]
    public static Func<int>? CountPlayers { get; set; }

    /// <summary>Has a <see cref="ConfirmationPopup"/> component.</summary>
    public required SceneObject CloseAppPopupTemplate { get; set; }

    /// <summary>Whether other players are on this program's server, and would be disconnected with it.</summary>
    internal static bool HasGuests =>
        CountPlayers?.Invoke()
            > (QBGameControllerBase.IsAlive && QBGameControllerBase.GameOrNull is { ConnState: QBConnState.Joined } ? 1 : 0);

    /// <summary>Whether the local player is the only one on this program's server. False on other servers.</summary>
    internal static bool IsAloneOnOwnServer => CountPlayers?.Invoke() == 1;

    /// <summary>
    /// Called when the player closes the window. Returns false if other players are on the server, to ask for confirmation first. Closing
    /// the window again always works.
    /// </summary>
    public static bool MayCloseWindow()
    {
        if (!HasGuests || Scenes.FindFirst<UIStack>() is not { StackReady: true } windows
            || windows.Object.GetBelow<CloseApp>(includeInactive: true) is not { } app || app.question != null)
            return true;
        app.Close();
        return false;
    }

    public void Close()
    {
        question = CloseAppPopupTemplate.Copy();
        question.Get<ConfirmationPopup>()!.Initialize(HasGuests ? $"{Explain()}\n{DisconnectMessages.OthersPlay}" : Explain(),
            OnQuitDialogueResponse, TM._("Quit Game?"));
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
    }

    /// <summary>Whether the server enables an ad here, and the previous one was long enough ago.</summary>
    static bool IsAdDue => QBClientSettings.PostGameInterstitialEnabled && !QBClientSettings.IsSubscriber
        && QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true } ads
        && ads.TimeSinceLastAd.TotalSeconds > QBClientSettings.PostGameInterstitialIntervalInSeconds;

    /// <summary>If there is no website to return to, explains what will be lost and what is kept.</summary>
    static string Explain() =>
        QBGameControllerBase.Game.PavuroMainpageURL.Length > 0 ? TM._("Are you sure you want to return to Pavuro?")
        : QBGameControllerBase.GameMode == QBGameMode.Edit ? TM._("Everything that you have built is saved.")
        : QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? TM._("Your avatar is saved as it is now.")
        : QBGameControllerBase.IsTouristSession ? TM._("You're playing as a guest, so nothing will be saved.")
        : QBGameControllerBase.LocalPlayer.GetGameStat(GameStatCounterType.Collectible) switch
        {
            0 => TM._("You'll lose your score and coins from this round. You keep your levels, gold and crystals."),
            1 => TM._("You'll lose your star from this round. You keep your levels, gold and crystals."),
            var stars => TM.GetTextWithValues("You'll lose your {0} stars from this round. You keep your levels, gold and crystals.",
                stars),
        };

    void OnQuitDialogueResponse(bool wantsToQuit, ConfirmationPopup answered)
    {
        question = null;
        answered.Pop();
        if (wantsToQuit && IsAdDue)
            QBGameControllerBase.AdManager!.RequestInterstitial(static _ => QBGameControllerBase.ApplicationQuit(null), AdContext.CloseApp);
        else if (wantsToQuit)
            QBGameControllerBase.ApplicationQuit(null);
    }
}
