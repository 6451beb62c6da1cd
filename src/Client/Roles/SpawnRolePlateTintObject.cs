/*
 * Colors the material of one mesh renderer, with a given color or with one found for a team.
 */
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>Colors the plate under the avatar of a class.</summary>
public sealed class SpawnRolePlateTintObject : TintObject
{
    public required MeshRenderer MeshRenderer { get; set; }

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;

    /// <summary>
    /// None and Server get off-white, other teams their lighter style.
    /// </summary>
    public override void TeamTint(QBTeam team) =>
        Tint(Styles.GetColor(team is QBTeam.None or QBTeam.Server ? ColorStyle.OffWhite : Styles.ColorOf(team, dark: false)));
}
