namespace Pavuro.Client.Items;

/// <summary>A cube of light around a cell of the ground, which comes and goes softly.</summary>
public sealed class CellMarker : Component
{
    const float FadeSeconds = 0.2f;

    IntVector? cell;
    Color color;
    float strength;

    /// <param name="newCell">None to let it go out.</param>
    public void Show(IntVector? newCell, Color newColor)
    {
        if (newCell is { } next && (next != cell || newColor != color))
        {
            (Transform.Position, color, strength) = (CubeMathFunctions.FineGrainedLocalPosToWorldPos(next), newColor, 0);
            (Transform.Rotation, Transform.LocalScale) = (Quaternion.Identity, Vector3.One);
        }
        cell = newCell;
    }

    protected override void Update()
    {
        strength = Numbers.MoveTowards(strength, cell is null ? 0 : 1, Time.Delta / FadeSeconds);
        var renderer = Get<MeshRenderer>()!;
        renderer.Enabled = strength > 0;
        renderer.Material.Color = color.WithAlpha(color.A * strength);
    }
}
