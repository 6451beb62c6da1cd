using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>A builder chooses the team that may be a role.</summary>
public sealed class SpawnRoleTeamEditor : Component
{
    Action<QBTeam> onTeamChange = null!;

    // The template names these.

    public List<SpawnRoleTeamButton> TeamButtons { get; set; } = [];

    public required Text Explanation { get; set; }

    public void Initialize(QBTeam team, Action<QBTeam> onTeamChange)
    {
        this.onTeamChange = onTeamChange;
        foreach (var button in TeamButtons)
            button.NameText.Value = QBGameControllerBase.Game.TeamManager.GetTeamName(button.Team);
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
            button.SelectedMark.SetActive(button.Team == team);
        Explanation.Value = team == QBTeam.None ? TM._("Every team can.") : TM._("Press again to allow every team.");
    }
}

/// <summary>One of the teams. Sits on a button.</summary>
public sealed class SpawnRoleTeamButton : Component
{
    // The template says these.

    public QBTeam Team { get; set; }

    public required Text NameText { get; set; }

    public required SceneObject SelectedMark { get; set; }

    /// <summary>Pressed again, it leaves the role to every team.</summary>
    public void Select() => FindAbove<SpawnRoleTeamEditor>()?.SelectTeam(SelectedMark.ActiveSelf ? QBTeam.None : Team);
}
