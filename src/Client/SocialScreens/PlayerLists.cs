using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>
/// Lists of the players in the session, one for each team, the best first. Updated while open, without changing the scroll position.
/// </summary>
public sealed class PlayerLists : Component
{
    readonly Dictionary<QBTeam, PlayerList> lists = [];
    QBNetworkGame? game;
    bool isStale;
    SceneObject? popup;

    public required PlayerList PlayerListTemplate { get; set; }

    /// <summary>The first two lists are side by side in the upper row, the others in the lower one.</summary>
    public required SceneObject TopGrid { get; set; }

    /// <inheritdoc cref="TopGrid"/>
    public required SceneObject BottomGrid { get; set; }

    /// <summary>The maximum height of the lists, in one row and in two.</summary>
    public (float OneRow, float TwoRows) Heights { get; set; }

    /// <summary>How far several lists move to the left to make space for the popup about a player.</summary>
    public float Aside { get; set; }

    /// <summary>Shows one list at a time, if there isn't enough space for several.</summary>
    public PlayerListSelector? Selector { get; set; }

    /// <summary>Has a <see cref="PlayerSocialPopup"/> component.</summary>
    public required SceneObject PlayerSocialPopupTemplate { get; set; }

    /// <summary>
    /// Whether the popup closes with the lists. If the lists are only open while a key is held, it stays, so that players can release the
    /// key.
    /// </summary>
    public bool ClosesPopup { get; set; }

    /// <summary>
    /// The score that decides the game. The flag that ends a round has no scores until then, so any other score is preferred.
    /// </summary>
    static GameStatCounterType TypeToDisplay =>
        (WinningConditionControl.All.FirstOrDefault(static condition => condition is not FlagReached)
            ?? WinningConditionControl.PrioritizedCondition)?.GameStatCounterType ?? GameStatCounterType.None;

    /// <summary>Better scores come first.</summary>
    internal static IComparer<int> OrderOf(GameStatCounterType type) => Comparer<int>.Create((one, other) =>
        GameStatCounterManager.IsNewScoreBetter(one, other, type) ? -1
            : GameStatCounterManager.IsNewScoreBetter(other, one, type) ? 1
            : 0);

    /// <summary>Replaces the popup about the previous player.</summary>
    internal void ShowPlayer(QBPlayer player)
    {
        var stack = FindAbove<IUIStack>();
        stack?.Close(popup.OrNull());
        popup = PlayerSocialPopupTemplate.Copy();
        stack?.Push(popup, UIPushOption.None, null, UIGroupFlags.Popup, opener: ClosesPopup ? Object : null);
        popup.Get<PlayerSocialPopup>()!.Initialize(player);
    }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.QBPlayerContainer.OnPlayerListChanged += Refresh;
        game.TeamManager.OnTeamsUpdated += Refresh;
        game.Friends.OnFriendListUpdated += Refresh;
        game.GameStatCounterManager.OnCounterTypeChanged += OnCounterChanged;
        Show();
    }

    protected override void OnDisable()
    {
        game!.QBPlayerContainer.OnPlayerListChanged -= Refresh;
        game!.TeamManager.OnTeamsUpdated -= Refresh;
        game!.Friends.OnFriendListUpdated -= Refresh;
        game!.GameStatCounterManager.OnCounterTypeChanged -= OnCounterChanged;
    }

    protected override void Update()
    {
        if (isStale)
            Show();
        var all = TopGrid.Parent!.Rect;
        // On narrow screens, the popup covers a part of the lists instead of pushing them off the screen.
        float aside = lists.Count > 1 && Selector == null && popup.OrNull()?.Get<PlayerSocialPopup>() is not null
            ? -Math.Clamp((Rect.Width - all.Width) / 2, 0, Aside)
            : 0;
        if (all.AnchoredPosition.X is var x && x != aside)
            all.AnchoredPosition = all.AnchoredPosition with
                { X = Numbers.MoveTowards(x, aside, Aside * Time.Delta / WindowMotion.Seconds) };
        // While the lists are held open, there is no pointer.
        if (Input.CursorLocked && Input.GetAxis("Mouse ScrollWheel") is var wheel and not 0)
            foreach (var list in lists.Values)
                list.Scroll(wheel);
    }

    void Refresh() => isStale = true;

    void OnCounterChanged(object? sender, OnCounterTypeChangedArgs change) => Refresh();

    void Show()
    {
        isStale = false;
        var type = TypeToDisplay;
        var (players, scores, teams) = (game!.Players, game!.GameStatCounterManager, game!.TeamManager.GetTeamList());
        if (teams.Count < 2)
            teams = [QBTeam.None];
        foreach (var gone in lists.Keys.Except(teams).ToArray())
        {
            lists.Remove(gone, out var list);
            list!.Object.Destroy();
        }
        bool areAlone = Selector != null;
        float height = teams.Count > 2 && !areAlone ? Heights.TwoRows : Heights.OneRow;
        for (int i = 0; i < teams.Count; i++)
        {
            if (!lists.TryGetValue(teams[i], out var list))
                lists.Add(teams[i], list = PlayerListTemplate.Object.Copy().Get<PlayerList>()!);
            list.Object.SetParent(i < 2 || areAlone ? TopGrid : BottomGrid, keepWorldPose: false);
            list.Show(teams[i], players.Where(player => teams.Count == 1 || player.Team == teams[i]), type, height);
        }
        // The best team is first in its row.
        foreach (var (_, list) in lists.OrderBy(entry => scores.GetTeamCount(type, entry.Key), OrderOf(type)))
            list.Object.SiblingIndex = int.MaxValue;
        if (Selector.OrNull() is not { } selector)
            return;
        selector.Setup(lists);
        selector.Object.SetActive(teams.Count > 1);
    }
}

/// <summary>A team and its players.</summary>
public sealed class PlayerList : Component
{
    readonly List<PlayerElement> playerElementList = [];
    bool hasShownPlayer;

    /// <summary>Has the team's color.</summary>
    public required Image TeamTab { get; set; }

    public required Image TeamImage { get; set; }

    public required Text TeamName { get; set; }

    public required Text PlayerCount { get; set; }

    public required Text Score { get; set; }

    public required ScoreIcons WinningConditionIcons { get; set; }

    public required PlayerElement PlayerElementTemplate { get; set; }

    public required ScrollView ScrollView { get; set; }

    internal void Scroll(float notches) => ScrollView.OnScroll(new() { Wheel = new(0, notches * 10) });

    /// <param name="type">The score used for sorting.</param>
    /// <param name="height">The maximum height.</param>
    internal void Show(QBTeam team, IEnumerable<QBPlayer> players, GameStatCounterType type, float height)
    {
        QBPlayer[] sorted = [.. players.OrderBy(player => player.GetGameStat(type), PlayerLists.OrderOf(type))
            .ThenByDescending(static player => player.GetGameStat(GameStatCounterType.Kill))];
        bool isTeam = team != QBTeam.None;
        TeamTab.Color = Styles.GetTeamColor(team, dark: true);
        Styles.TeamToSprite(TeamImage, team);
        (TeamName.Value, PlayerCount.Value) =
            (isTeam ? QBGameControllerBase.Game.TeamManager.GetTeamName(team) : TM._("Players"), $"{sorted.Length}");
        Score.Value = isTeam && type != GameStatCounterType.None
            ? WinningConditionControl.MakeIntoScoreText(QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, team), type)
            : "";
        WinningConditionIcons.Show(type);

        while (playerElementList.Count > sorted.Length)
        {
            playerElementList[^1].Object.Destroy();
            playerElementList.RemoveAt(playerElementList.Count - 1);
        }
        while (playerElementList.Count < sorted.Length)
            playerElementList.Add(PlayerElementTemplate.Object.Copy(ScrollView.Content.Object).Get<PlayerElement>()!);
        for (int i = 0; i < sorted.Length; i++)
            playerElementList[i].Initialize(sorted[i], i + 1, type);

        Interface.Rebuild();
        ScrollView.Rect.Height = MathF.Min(height, ScrollView.Content.Height);
        if (hasShownPlayer || Array.IndexOf(sorted, QBGameControllerBase.LocalPlayer) is var own && own < 0)
            return;
        hasShownPlayer = true;
        ScrollView.Reveal(playerElementList[own].Rect);
    }
}
