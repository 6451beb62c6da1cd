/*
 * Loads a game's high scores into a scrollable list, and separately shows the player's own number
 * of crystals. The list subscribes to its events in OnCreate, and Start requests either the best
 * players or the ranks around the player. Show turns the first list that has entries into rows,
 * while Update ends the wait after the timeout. A click on a row goes up to the list, which opens
 * that player's popup. The tracker at the end doesn't use the list and follows GamePassesManager
 * instead.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The players with the most crystals in this game. Players see the ranks around their own, and builders the best.</summary>
public sealed class GamePassesHighScoreList : Component
{
    /// <summary>In seconds. Responses that arrive later are still shown.</summary>
    const float Timeout = 10;

    readonly List<GamePassesHighScoreElement> rows = [];
    SceneObject? popup;
    float waited;
    bool isWaiting = true;

    public required GamePassesHighScoreElement HighScoreElementTemplate { get; set; }

    public required ScrollView ScrollView { get; set; }

    /// <summary>Rotates until the list has loaded.</summary>
    public required SceneObject WaitForHighScore { get; set; }

    public required Text HeaderText { get; set; }

    public required Text LoadingText { get; set; }

    /// <summary>Has a <see cref="PlayerSocialPopup"/>.</summary>
    public required SceneObject PlayerPopupTemplate { get; set; }

    /// <summary>Builders see the best players, and players see their own rank.</summary>
    static bool ShowsBest => QBGameControllerBase.GameMode == QBGameMode.Edit;

    /// <summary>Replaces the popup of the previously selected player.</summary>
    internal void ShowPlayer(HighScoreEntry player)
    {
        var stack = FindAbove<IUIStack>();
        // Closing the previous popup first keeps at most one open. Before the first click there is
        // none.
        stack?.Close(popup.OrNull());
        popup = PlayerPopupTemplate.Copy();
        stack?.Push(popup, UIPushOption.None, null, UIGroupFlags.Popup, opener: Object);
        popup.Get<PlayerSocialPopup>()!.Initialize(player.ProfileID, player.Username, player.IsSubscriber);
    }

    protected override void OnCreate()
    {
        // Subscribed before Start sends the request, so that the answer finds a listener.
        GamePassesHighScoreUpdateManager.OnHighScoreUpdate += Show;
        QBGameControllerBase.Game.Friends.OnFriendListUpdated += ShowFriends;
    }

    protected override void Start()
    {
        HeaderText.Value = ShowsBest ? TM._("Top Players") : TM._("High Scores");
        // A list may arrive before Start, and the text that Show has set must then stay.
        if (isWaiting)
            LoadingText.Value = ShowsBest ? TM._("Loading Top Players Scores...") : TM._("Loading High Scores...");
        if (ShowsBest)
            QBGameControllerBase.OperationRequests.GetTopHighScoreList();
        else
            QBGameControllerBase.OperationRequests.GetHighScoreList();
        GuestInformation.Offer(this);
    }

    protected override void Update()
    {
        // Time only adds up while waiting, because the first condition skips the second one after
        // that.
        if (!isWaiting || (waited += Time.Delta) < Timeout)
            return;
        isWaiting = false;
        WaitForHighScore.SetActive(false);
        LoadingText.Value = TM._("High scores aren't available right now.");
    }

    protected override void OnDestroy()
    {
        GamePassesHighScoreUpdateManager.OnHighScoreUpdate -= Show;
        // Game is reached through the controller, so it is left alone once the controller is no
        // longer alive.
        if (QBGameControllerBase.IsAlive)
            QBGameControllerBase.Game.Friends.OnFriendListUpdated -= ShowFriends;
    }

    /// <summary>Ignores later lists, so that the player can read the first one undisturbed.</summary>
    void Show(HighScoreDatas list)
    {
        // An empty list adds no rows, so a later one can still fill the screen.
        if (rows.Count > 0)
            return;
        isWaiting = false;
        WaitForHighScore.SetActive(false);
        HighScoreEntry[] scores = [.. list.HighScores.OrderByDescending(static score => score.GamePoints)];
        LoadingText.Value = scores.Length == 0 ? TM._("Nobody has collected anything here yet.") : "";
        // This is -1 if the player isn't in the list, and the ranks then count from TopRank
        // itself.
        int own = Array.FindIndex(scores, static score => score.ProfileID == QBGameControllerBase.LocalPlayer.ProfileID);
        // This is either the first entry's rank or that of the local player.
        int first = list.TopRank == 1 ? 1 : list.TopRank - Math.Max(0, own);
        for (int i = 0; i < scores.Length; i++)
        {
            var row = HighScoreElementTemplate.Object.Copy(ScrollView.Content.Object).Get<GamePassesHighScoreElement>()!;
            // If the player has rank 7 and is at index 2, first is 5 and the rows get 5, 6, 7 and
            // so on. Equal scores still get different ranks, in the order in which they arrived,
            // because the sort is stable.
            row.Initialize(scores[i], first + i, i == own);
            // Added after Initialize, because ShowFriends needs the entry of each row in the list.
            rows.Add(row);
        }
        // An index in scores is also valid in rows, which was empty before the loop.
        if (own >= 0 && !ShowsBest)
            ShowInTheMiddle(rows[own].Rect);
    }

    void ShowInTheMiddle(Rect row)
    {
        // The new rows need their final places and sizes before they are measured.
        Interface.Rebuild();
        var (content, window) = (ScrollView.Content, ScrollView.Viewport!);
        float hidden = content.Height - window.Height,
            above = content.Max.Y - (row.Transform.LocalPosition.Y + (row.Min.Y + row.Max.Y) / 2);
        // Position 1 is the top and 0 the bottom. If the content is 1000 high, the window 400, and
        // the row's middle 500 below the top, the position is 1 - (500 - 200) / 600 = 0.5. Rows
        // near either end can't be centered, so the value is clamped. If everything fits, nothing
        // is scrolled, which also avoids dividing by zero.
        if (hidden > 0)
            ScrollView.VerticalPosition = 1 - Math.Clamp((above - window.Height / 2) / hidden, 0, 1);
    }

    void ShowFriends() => rows.ForEach(static row => row.ShowFriendship());
}

/// <summary>An entry in the high scores. Players can click all entries except their own.</summary>
public sealed class GamePassesHighScoreElement : Component
{
    /// <summary>
    /// Null until Initialize, which must run before a click or ShowFriendship.
    /// </summary>
    HighScoreEntry? shown;

    public required Text UserRankText { get; set; }

    public required Text UserNameText { get; set; }

    public required Text UserAmountOfGamePointText { get; set; }

    public required Image Background { get; set; }

    /// <summary>Visible for members.</summary>
    public required SceneObject SubscriberUI { get; set; }

    public required Button ButtonElement { get; set; }

    public void OnClick() => FindAbove<GamePassesHighScoreList>()?.ShowPlayer(shown!);

    internal void Initialize(HighScoreEntry score, int rank, bool isOwn)
    {
        shown = score;
        (UserRankText.Value, UserNameText.Value, UserAmountOfGamePointText.Value) =
            ($"{rank}", score.Username, Digits.AmountOf(score.GamePoints));
        SubscriberUI.SetActive(score.IsSubscriber);
        // It opens pages of the service.
        ButtonElement.Interactable = !isOwn
            && QBGameControllerBase.Game.EmbeddedSiteConfigData is { AllowsOpenInNewTab: true } or { AllowsRedirectToWebpage: true };
        // This only adds the highlight and doesn't remove it, so a row can't be reused for another
        // player.
        if (isOwn)
            (Background.Color, Background.EdgeColor, Background.BorderWidth) =
                (Styles.GetColor(ColorStyle.LocalPlayerBackground), Look.Accent, 2);
        ShowFriendship();
    }

    internal void ShowFriendship() =>
        UserNameText.Color = QBGameControllerBase.Game.Friends.IsFriend(shown!.ProfileID)
            ? Styles.GetColor(ColorStyle.FriendGreen)
            : Look.Text;
}

/// <summary>Shows the player's number of crystals in this game.</summary>
public sealed class GamePointHighScoreTracker : Component
{
    public required Text GamePointHighScoreAmountText { get; set; }

    protected override void OnCreate()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        // The event only reports updates, so data that is already loaded is shown here.
        Show();
    }

    protected override void OnDestroy() => GamePassesManager.OnPlayerPlanetDataUpdated -= Show;

    void Show()
    {
        if (GamePassesManager.GamePassesActive && GamePassesManager.PlayerPlanetData is { } progress)
            Digits.WriteAmount(GamePointHighScoreAmountText, progress.HighScoreGamePoints);
    }
}
