using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Assigns an object to a team. The buttons of a setting have the same parent.</summary>
public sealed class SettingsButton : SettingsWidget
{
    public required Button Button { get; set; }

    public required Image Icon { get; set; }

    public required SceneObject SelectedOutline { get; set; }

    /// <param name="none">The translated text for <see cref="QBTeam.None"/>. By default "All teams".</param>
    public void Initialize(string key, QBTeam team, bool isSelected, string? none = null)
    {
        Begin(key, team == QBTeam.None ? none ?? TM._("All teams") : QBGameControllerBase.Game.TeamManager.GetTeamName(team));
        Styles.TeamToSprite(Icon, team);
        Icon.Color = team == QBTeam.None ? Look.Text : SpawnRoleEditorMenu.ColorOf(team);
        SelectedOutline.SetActive(isSelected);
        Button.Clicked += () =>
        {
            foreach (var other in Object.Parent!.GetAllBelow<SettingsButton>())
                other.SelectedOutline.SetActive(other == this);
            Report((int)team);
        };
    }
}
