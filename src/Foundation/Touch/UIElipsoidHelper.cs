namespace Pavuro.Foundation;

/// <summary>An ellipse on the screen around a middle point.</summary>
/// <param name="width">Half of its extent to the sides.</param>
/// <param name="height">Half of its extent up and down.</param>
public sealed class UIElipsoidHelper(float width, float height)
{
    readonly Vector3 extents = new(width, height, 1);

    public bool IsIdentical(float width, float height) =>
        MathF.Abs(width - extents.X) < 1e-4f && MathF.Abs(height - extents.Y) < 1e-4f;

    /// <summary>Brings a point outside back to the rim, along the line to the middle as the ellipse sees it.</summary>
    public Vector3 Clamp(Vector3 delta) => Vectors.ClampLength(delta / extents, 1) * extents;

    /// <summary>0 in the middle, 1 on the rim.</summary>
    public float NormalizedDistance(Vector3 delta) => (delta / extents).Length();
}
