using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>A builder chooses the team that may be a role.</summary>
public sealed class SpawnRoleTeamEditor : Component
{
    Action<QBTeam> onTeamChange = null!;

    /// <summary>The template names them.</summary>
    public List<SpawnRoleTeamButton> TeamButtons { get; set; } = [];

    public void Initialize(QBTeam team, Action<QBTeam> onTeamChange)
    {
        this.onTeamChange = onTeamChange;
        foreach (var button in TeamButtons)
            button.NameText!.Value = QBGameControllerBase.Game.TeamManager.GetTeamName(button.Team);
        Mark(team);
    }

    public void SelectTeam(QBTeam team)
    {
        onTeamChange(team);
        Mark(team);
    }

    void Mark(QBTeam team)
    {
        foreach (var button in TeamButtons)
            button.SelectedMark!.SetActive(button.Team == team);
    }
}

/// <summary>One of the teams. Sits on a button.</summary>
public sealed class SpawnRoleTeamButton : Component
{
    // The template says these.

    public QBTeam Team { get; set; }

    public Text? NameText { get; set; }

    public SceneObject? SelectedMark { get; set; }

    public void Select() => FindAbove<SpawnRoleTeamEditor>()?.SelectTeam(Team);
}
