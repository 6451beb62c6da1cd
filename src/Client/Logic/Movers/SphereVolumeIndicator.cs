/*
 * Draws a radius as three circles that share one dotted material. OnCreate assigns that material
 * and subscribes to game state changes, which show the object only in the editor state. SetRadius
 * computes the points once and gives them to each renderer.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Shows builders the range of an object as three dotted circles. They are hidden during playtests.</summary>
public sealed class SphereVolumeIndicator : Component, IGameStateControllerSubscriber
{
    /// <summary>Dots per unit of radius.</summary>
    public float LineDotDensity { get; set; } = 22;

    public int CircleSergmentCount { get; set; } = 8;

    public float LineWidth { get; set; } = 1;

    public required LineRenderer RangeIndicatorXY { get; set; }

    public required LineRenderer RangeIndicatorYZ { get; set; }

    public required LineRenderer RangeIndicatorZX { get; set; }

    public required Material LineDotMaterial { get; set; }

    public void SetRadius(float radius)
    {
        // The extra point closes the circle: 8 segments need 9 points, 45 degrees apart, and the
        // last falls on the first.
        var points = new Vector3[CircleSergmentCount + 1];
        for (int i = 0; i <= CircleSergmentCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / CircleSergmentCount);
            points[i] = new(sin * radius, 0, cos * radius);
        }
        foreach (var circle in (ReadOnlySpan<LineRenderer>)[RangeIndicatorXY, RangeIndicatorYZ, RangeIndicatorZX])
        {
            circle.Points = points;
            circle.Width = LineWidth;
            // Scaling the texture with the radius keeps the dot spacing constant: at density 22,
            // radius 2 gives 44 and radius 4 gives 88.
            circle.Material.SetTextureScale(new(LineDotDensity * radius, 1));
        }
    }

    public void GameStateChanged(UpdateCondition state) => Object.ActiveSelf = state == UpdateCondition.EDITOR;

    protected override void OnCreate()
    {
        foreach (var circle in (ReadOnlySpan<LineRenderer>)[RangeIndicatorXY, RangeIndicatorYZ, RangeIndicatorZX])
            circle.SharedMaterial = LineDotMaterial;
        QBGameControllerBase.GameOrNull?.GameStateController?.AddUpdateObject(this);
    }
}
