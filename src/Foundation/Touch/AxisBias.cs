namespace Pavuro.Foundation;

/// <summary>Bends a finger's movement toward the vertical, because thumbs swipe in an arc.</summary>
public sealed class AxisBias : Component
{
    /// <summary>How much the movement is bent, by how vertical it is. Both are from 0 to 1.</summary>
    public Curve HorizontalBias { get; set; } = Curve.Linear((0, 0), (1, 1));

    /// <summary>Keeps the vector's length.</summary>
    public Vector3 GetBiasedVector(Vector3 vector)
    {
        var direction = Vectors.Normalize(vector);
        float upright = MathF.Abs(direction.Y);
        if (upright == 0)
            return vector;
        var bias = new Vector3(0, MathF.Sign(direction.Y), 0);
        return Vectors.Normalize(Vectors.Lerp(direction, bias, HorizontalBias.Evaluate(upright))) * vector.Length();
    }
}
