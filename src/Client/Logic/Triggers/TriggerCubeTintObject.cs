/*
 * Colors a trigger cube by team, or with its material's initial color for a team without a case.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Colours a trigger cube.</summary>
public sealed class TriggerCubeTintObject : TintObject
{
    Color originalColor;

    public MeshRenderer MeshRendererToTint { get; set; } = null!;

    public override void Tint(Color color) => MeshRendererToTint.Material.Color = color;

    public override void TeamTint(QBTeam team) => Tint(team switch
    {
        QBTeam.Blue => new(0.01f, 0.54f, 1),
        QBTeam.Red => new(0.855f, 0, 0),
        QBTeam.Green => new(0, 0.655f, 0),
        QBTeam.Yellow => new(1, 1, 0),
        _ => originalColor,
    });

    /// <summary>
    /// Has to be read before the first Tint, or a team color would be kept as the original.
    /// </summary>
    protected override void OnCreate() => originalColor = MeshRendererToTint.Material.Color;
}
