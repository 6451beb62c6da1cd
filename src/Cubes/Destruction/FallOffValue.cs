namespace Pavuro.Cubes;

/// <summary>The damage within one of the rings around an explosion's middle.</summary>
readonly record struct FallOffValue(float SquaredDistance, float Damage)
{
    /// <summary>A ring is as wide as a cell from corner to corner.</summary>
    const float SQRT_3 = 1.7320508f;

    /// <summary>The rings from the middle outwards, each with less damage than the one before.</summary>
    /// <param name="radius">In cells.</param>
    public static FallOffValue[] Create(float radius, float centerDamage)
    {
        float reach = radius + SQRT_3;
        var rings = new FallOffValue[(int)MathF.Ceiling(reach / SQRT_3)];
        for (int i = 0; i < rings.Length; i++)
        {
            float end = MathF.Min((i + 1) * SQRT_3, reach);
            rings[i] = new(end * end, centerDamage - centerDamage / rings.Length * i);
        }
        return rings;
    }
}
