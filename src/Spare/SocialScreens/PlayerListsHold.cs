/*
 * Shows the score lists while a key is held. PlayerListToggle compares the key with its shown
 * window in each LateUpdate, and pushes a copy of the template or pops the window when they
 * differ. While enabled, PlayerListsHold rebuilds its grid from scratch on each change of the
 * players or friends, with one list per team.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>All players in one grid, sorted by score, with all teams.</summary>
public sealed class PlayerListsHold : Component
{
    QBNetworkGame? game;

    // Set by the template.

    public required PlayerList PlayerListTemplate { get; set; }

    /// <summary>Contains only the lists.</summary>
    public required GridLayout GridGroup { get; set; }

    public Vector2 CellSize1Team { get; set; }

    public Vector2 CellSize2Teams { get; set; }

    /// <summary>Also for three teams.</summary>
    public Vector2 CellSize4Teams { get; set; }

    /// <summary>The statistic to sort by and show.</summary>
    public GameStatCounterType TypeToDisplay { get; set; }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.QBPlayerContainer.OnPlayerListChanged += CreatePlayerLists;
        game.Friends.OnFriendListUpdated += CreatePlayerLists;
        CreatePlayerLists();
    }

    protected override void OnDisable()
    {
        // Uses the stored game, so the handlers leave the same object they were added to, even if
        // the controller has another game by now.
        game!.QBPlayerContainer.OnPlayerListChanged -= CreatePlayerLists;
        game.Friends.OnFriendListUpdated -= CreatePlayerLists;
    }

    void CreatePlayerLists()
    {
        // Loops over a snapshot, since destroying children can change the collection being read.
        foreach (var former in GridGroup.Object.Children.ToArray())
            former.Destroy();
        var session = game!;
        var (teams, scores) = (session.TeamManager.GetTeamList(), session.GameStatCounterManager);
        // The cell size must be set before the lists are added, because Add passes its height to
        // each of them.
        GridGroup.CellSize = teams.Count > 2 ? CellSize4Teams : teams.Count == 2 ? CellSize2Teams : CellSize1Team;
        // Players without a team are left out. With a single team, the others share one list that
        // is shown under QBTeam.None.
        QBPlayer[] players = [.. session.Players.Where(static player => player.Team != QBTeam.None)];
        if (teams.Count == 1)
            Add(QBTeam.None, players);
        else
            foreach (var team in teams.OrderBy(team => scores.GetTeamCount(TypeToDisplay, team), PlayerLists.OrderOf(TypeToDisplay)))
                Add(team, players.Where(player => player.Team == team));
    }

    void Add(QBTeam team, IEnumerable<QBPlayer> players) => PlayerListTemplate.Object.Copy(GridGroup.Object).Get<PlayerList>()!
        .Show(team, players, TypeToDisplay, GridGroup.CellSize.Y);
}

/// <summary>
/// Shows all kills while its key is held, in place of all open windows. If something closes the lists meanwhile, they reopen.
/// </summary>
public sealed class PlayerListToggle : Component
{
    const UIGroupFlags Windows = UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu;

    SceneObject? shown;

    public required PlayerListsHold PlayerListsTemplate { get; set; }

    protected override void LateUpdate()
    {
        bool isHeld = !QBInputWrapper.IsShortcutKeysSuppressed && QBInputWrapper.GetBooleanControl(PavuroControls.ShowPlayerWindow);
        // Nothing to do if key and window agree: held and shown, or released and not shown.
        // Without a stack above, the step is tried again in the next frame.
        if (isHeld == (shown != null) || FindAbove<IUIStack>() is not { } stack)
            return;
        if (!isHeld)
        {
            // Including the popups above them.
            stack.PopGroups(Windows | UIGroupFlags.Popup);
            return;
        }
        shown = PlayerListsTemplate.Object.Copy();
        shown.Get<PlayerListsHold>()!.TypeToDisplay = GameStatCounterType.Kill;
        stack.PopGroups(Windows);
        // The callback is the only place that clears the field. It also covers closing by other
        // code, after which a key that is still held opens a new copy.
        stack.Push(shown, UIPushOption.None, () => shown = null, UIGroupFlags.InventoryUI);
    }
}
