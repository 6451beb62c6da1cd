/*
 * Colors a pressure plate's material and picks the texture that goes with the color.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Colours a pressure plate.</summary>
public sealed class PressurePlateTintObject : TintObject
{
    static readonly Color originalColor = new(1, 1, 1, 0);

    public MeshRenderer MeshRendererToTint { get; set; } = null!;

    public Texture? DefaultTexture { get; set; }

    /// <summary>Takes a colour better than the ordinary one.</summary>
    public Texture? TeamTexture { get; set; }

    public override void Tint(Color color)
    {
        // Alpha counts in this comparison: originalColor has alpha 0, so an opaque white gets
        // TeamTexture.
        MeshRendererToTint.Material.MainTexture = color == originalColor ? DefaultTexture : TeamTexture;
        MeshRendererToTint.Material.Color = color;
    }

    /// <summary>
    /// A team without a case gets originalColor, and with it the default texture.
    /// </summary>
    public override void TeamTint(QBTeam team) => Tint(team switch
    {
        QBTeam.Blue => new(0.01f, 0.54f, 1, 0),
        QBTeam.Red => new(0.855f, 0, 0, 0),
        QBTeam.Green => new(0, 0.655f, 0, 0),
        QBTeam.Yellow => new(1, 1, 0, 0),
        _ => originalColor,
    });
}
