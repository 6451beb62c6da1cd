using Pavuro.Client.Chat;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// Who has collected most in this game: players see those around them, and their own place in the middle; builders see the best.
/// </summary>
public sealed class GamePassesHighScoreList : Component
{
    /// <summary>Seconds after which nobody believes in an answer any more. It counts all the same.</summary>
    const float Patience = 10;

    readonly List<GamePassesHighScoreElement> rows = [];
    SceneObject? popup;
    float waited;
    bool isWaiting = true;

    public required GamePassesHighScoreElement HighScoreElementTemplate { get; set; }

    public required ScrollView ScrollView { get; set; }

    /// <summary>Turns until the list is there.</summary>
    public required SceneObject WaitForHighScore { get; set; }

    public required Text HeaderText { get; set; }

    public required Text LoadingText { get; set; }

    /// <summary>With a <see cref="PlayerSocialPopup"/>.</summary>
    public required SceneObject PlayerPopupTemplate { get; set; }

    /// <summary>Whoever builds wants to know the best; whoever plays, how he stands.</summary>
    static bool ShowsBest => QBGameControllerBase.GameMode == QBGameMode.Edit;

    /// <summary>In the place of whoever was shown before.</summary>
    internal void ShowPlayer(HighScoreEntry player)
    {
        var stack = FindAbove<IUIStack>();
        stack?.Close(popup.OrNone());
        popup = PlayerPopupTemplate.Copy();
        stack?.Push(popup, UIPushOption.None, null, UIGroupFlags.Popup, opener: Object);
        popup.Get<PlayerSocialPopup>()!.Initialize(player.ProfileID, player.Username, player.IsSubscriber);
    }

    protected override void OnCreate()
    {
        GamePassesHighScoreUpdateManager.OnHighScoreUpdate += Show;
        QBGameControllerBase.Game.Friends.OnFriendListUpdated += ShowFriends;
    }

    protected override void Start()
    {
        HeaderText.Value = ShowsBest ? TM._("Top Players") : TM._("High Scores");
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
        if (!isWaiting || (waited += Time.Delta) < Patience)
            return;
        isWaiting = false;
        WaitForHighScore.SetActive(false);
        LoadingText.Value = TM._("High scores aren't available right now.");
    }

    protected override void OnDestroy()
    {
        GamePassesHighScoreUpdateManager.OnHighScoreUpdate -= Show;
        if (QBGameControllerBase.IsAlive)
            QBGameControllerBase.Game.Friends.OnFriendListUpdated -= ShowFriends;
    }

    /// <summary>The first list counts: whoever reads isn't disturbed by another.</summary>
    void Show(HighScoreDatas list)
    {
        if (rows.Count > 0)
            return;
        isWaiting = false;
        WaitForHighScore.SetActive(false);
        HighScoreEntry[] scores = [.. list.HighScores.OrderByDescending(static score => score.GamePoints)];
        LoadingText.Value = scores.Length == 0 ? TM._("Nobody has collected anything here yet.") : "";
        int own = Array.FindIndex(scores, static score => score.ProfileID == QBGameControllerBase.LocalPlayer.ProfileID);
        // It tells the first one's place, or that of the player at this machine.
        int first = list.TopRank == 1 ? 1 : list.TopRank - Math.Max(0, own);
        for (int i = 0; i < scores.Length; i++)
        {
            var row = HighScoreElementTemplate.Object.Copy(ScrollView.Content.Object).Get<GamePassesHighScoreElement>()!;
            row.Initialize(scores[i], first + i, i == own);
            rows.Add(row);
        }
        if (own >= 0 && !ShowsBest)
            ShowInTheMiddle(rows[own].Rect);
    }

    void ShowInTheMiddle(Rect row)
    {
        Interface.Rebuild();
        var (content, window) = (ScrollView.Content, ScrollView.Viewport!);
        float hidden = content.Height - window.Height,
            above = content.Max.Y - (row.Transform.LocalPosition.Y + (row.Min.Y + row.Max.Y) / 2);
        if (hidden > 0)
            ScrollView.VerticalPosition = 1 - Math.Clamp((above - window.Height / 2) / hidden, 0, 1);
    }

    void ShowFriends() => rows.ForEach(static row => row.ShowFriendship());
}

/// <summary>One place in the high scores. Other players than oneself can be pressed.</summary>
public sealed class GamePassesHighScoreElement : Component
{
    HighScoreEntry? shown;

    public required Text UserRankText { get; set; }

    public required Text UserNameText { get; set; }

    public required Text UserAmountOfGamePointText { get; set; }

    public required Image Background { get; set; }

    /// <summary>For members.</summary>
    public required SceneObject SubscriberUI { get; set; }

    public required Button ButtonElement { get; set; }

    public void OnClick() => FindAbove<GamePassesHighScoreList>()?.ShowPlayer(shown!);

    internal void Initialize(HighScoreEntry score, int rank, bool isOwn)
    {
        shown = score;
        (UserRankText.Value, UserNameText.Value, UserAmountOfGamePointText.Value) =
            ($"{rank}", score.Username, Digits.AmountOf(score.GamePoints));
        SubscriberUI.SetActive(score.IsSubscriber);
        // What it leads to lies on pages of the service.
        ButtonElement.Interactable = !isOwn
            && QBGameControllerBase.Game.EmbeddedSiteConfigData is { AllowsOpenInNewTab: true } or { AllowsRedirectToWebpage: true };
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

/// <summary>Says how many crystals the player has collected in this game.</summary>
public sealed class GamePointHighScoreTracker : Component
{
    public required Text GamePointHighScoreAmountText { get; set; }

    protected override void OnCreate()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        Show();
    }

    protected override void OnDestroy() => GamePassesManager.OnPlayerPlanetDataUpdated -= Show;

    void Show()
    {
        if (GamePassesManager.GamePassesActive && GamePassesManager.PlayerPlanetData is { } progress)
            Digits.WriteAmount(GamePointHighScoreAmountText, progress.HighScoreGamePoints);
    }
}
