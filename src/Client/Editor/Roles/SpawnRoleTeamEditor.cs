using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Lets builders select the team that can use a class.</summary>
public sealed class SpawnRoleTeamEditor : Component
{
    Action<QBTeam> onTeamChange = null!;

    // Set by the template.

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

    internal void Mark(QBTeam team)
    {
        foreach (var button in TeamButtons)
            button.SelectedMark.SetActive(button.Team == team);
        Explanation.Value = team == QBTeam.None ? TM._("Every team can.") : TM._("Press again to allow every team.");
    }
}

/// <summary>A team in the selection. Attached to a button.</summary>
public sealed class SpawnRoleTeamButton : Component
{
    // Set by the template.

    public QBTeam Team { get; set; }

    public required Text NameText { get; set; }

    public required SceneObject SelectedMark { get; set; }

    /// <summary>Selects the team. Pressing it again allows all teams.</summary>
    public void Select() => FindAbove<SpawnRoleTeamEditor>()?.SelectTeam(SelectedMark.ActiveSelf ? QBTeam.None : Team);
}
