/*
 * Gives three parts of a teleporter one colour, which TeamTint picks by team and hands to Tint.
 * The zero alpha in the team colours doesn't reach the beam or the sparks, because Tint sets
 * theirs to 1.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Colours a teleporter: its beam, the sparks in it and its light.</summary>
public sealed class TeleporterTintObject : TintObject
{
    public MeshRenderer MeshRendererToTint { get; set; } = null!;

    public ParticleSystem ParticleCircleToTint { get; set; } = null!;

    public Light LightToTint { get; set; } = null!;

    public override void Tint(Color color)
    {
        MeshRendererToTint.Material.Color = color.WithAlpha(1);
        ParticleCircleToTint.StartColor = (color * 0.5f).WithAlpha(1);
        LightToTint.Color = color;
    }

    /// <summary>
    /// Any team without its own case gets the pale blue.
    /// </summary>
    public override void TeamTint(QBTeam team) => Tint(team switch
    {
        QBTeam.Blue => new(0.075f, 0.372f, 0.859f, 0),
        QBTeam.Red => new(0.855f, 0, 0, 0),
        QBTeam.Green => new(0, 0.655f, 0, 0),
        QBTeam.Yellow => new(0.7f, 0.7f, 0, 0),
        _ => new(0.82f, 0.82f, 1, 0),
    });
}
