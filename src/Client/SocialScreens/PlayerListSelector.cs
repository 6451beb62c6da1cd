/*
 * Switches between the teams' player lists, of which one is visible at a time. Setup matches the
 * tabs to the given lists, reusing those that still fit, and then picks the active team. A click
 * on a tab leads to SetActiveTeam, which relies on Setup having stored the lists and made a tab
 * for each.
 */
using System.Globalization;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Tabs for the teams' lists, if there isn't enough space to show all of them.</summary>
public sealed class PlayerListSelector : Component
{
    readonly Dictionary<QBTeam, PlayerListSelectorButton> tabs = [];
    IReadOnlyDictionary<QBTeam, PlayerList>? playerLists;
    QBTeam active = QBTeam.None;

    public required PlayerListSelectorButton TeamSelectButtonTemplate { get; set; }

    /// <summary>Updates the tabs. Initially, the player's own team is selected.</summary>
    public void Setup(IReadOnlyDictionary<QBTeam, PlayerList> lists)
    {
        playerLists = lists;
        // Copied to an array because the loop removes entries from the dictionary it reads.
        foreach (var gone in tabs.Keys.Except(lists.Keys).ToArray())
        {
            tabs.Remove(gone, out var tab);
            tab!.Object.Destroy();
        }
        foreach (var team in lists.Keys.Order())
        {
            if (!tabs.TryGetValue(team, out var tab))
            {
                tabs.Add(team, tab = TeamSelectButtonTemplate.Object.Copy(Object).Get<PlayerListSelectorButton>()!);
                // Added only when a tab is created, so repeated calls of Setup don't stack
                // handlers.
                if (team != QBTeam.None)
                    tab.Button.Clicked += () => SetActiveTeam(team);
            }
            tab.Initialize(team);
        }
        // A selection that still has a list survives the update. Otherwise the player's own team
        // is tried, then the first list, so there must be at least one.
        if (!lists.ContainsKey(active))
            active = QBGameControllerBase.LocalPlayer.Team;
        SetActiveTeam(lists.ContainsKey(active) ? active : lists.Keys.First());
    }

    /// <summary>
    /// The team must have a list, or the lookup at the end throws.
    /// </summary>
    public void SetActiveTeam(QBTeam team)
    {
        active = team;
        foreach (var (other, list) in playerLists!)
        {
            list.Object.SetActive(other == team);
            tabs[other].SetChosen(other == team);
        }
        playerLists[team].Object.SiblingIndex = int.MaxValue;
    }
}

/// <summary>A team's tab, with its icon, number of players and kills.</summary>
public sealed class PlayerListSelectorButton : Component
{
    /// <summary>Has the team's color.</summary>
    public required Image ButtonImage { get; set; }

    public required Button Button { get; set; }

    public required Text PlayerCount { get; set; }

    public required Text Score { get; set; }

    public required Image TeamImage { get; set; }

    /// <param name="team">None if the game has no teams. All players are then in one list.</param>
    public void Initialize(QBTeam team)
    {
        var game = QBGameControllerBase.Game;
        // Without teams, the numbers come from the first team in the manager's list, or from None
        // if that is empty. Color and icon still follow the given team.
        var counted = team == QBTeam.None ? game.TeamManager.GetTeamList().FirstOrDefault(QBTeam.None) : team;
        PlayerCount.Value = game.TeamManager.GetNoOfPlayersInTeam(counted).ToString(CultureInfo.InvariantCulture);
        Score.Value = game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Kill, counted).ToString(CultureInfo.InvariantCulture);
        ButtonImage.Color = Styles.GetTeamColor(team, dark: true);
        Styles.TeamToSprite(TeamImage, team);
    }

    internal void SetChosen(bool isChosen) => (ButtonImage.EdgeColor, ButtonImage.BorderWidth) = (Look.Accent, isChosen ? 3 : 0);
}
