namespace Pavuro.Cubes;

/// <summary>Computes the effect of an explosion on the cubes of one model, in that model's cells.</summary>
readonly struct Blast
{
    /// <summary>The distance from a cell's center to its corners. Nearer cells are hit completely, more distant ones not at all.</summary>
    const float SQRT_3_DIV_2 = 0.8660254f;

    readonly Vector3 localPosition;
    readonly float centerDamage, localRadiusExtendedSquared, localRadiusReducedSquared;
    readonly DamageFallOffType damageFallOffType;
    readonly FallOffValue[] fallOffValues;
    readonly Func<byte, PhysicalProperties> getPhysicalProperites;

    /// <param name="center">The center of the tested cells.</param>
    public Blast(ICubeModel model, IntVector center, Vector3 localPosition, in ExplosionEvent.ExplosionValues values,
        Func<byte, PhysicalProperties> getPhysicalProperites)
    {
        (this.localPosition, this.getPhysicalProperites) = (localPosition, getPhysicalProperites);
        (centerDamage, damageFallOffType) = (values.CenterDamage, values.DamageFallOffType);
        float radius = values.Radius / model.Scale.X, extended = radius + SQRT_3_DIV_2, reduced = radius - SQRT_3_DIV_2;
        fallOffValues = damageFallOffType == DamageFallOffType.Linear ? FallOffValue.Create(radius, centerDamage) : [];
        localRadiusExtendedSquared = extended * extended;
        localRadiusReducedSquared = reduced < SQRT_3_DIV_2 ? 0 : reduced * reduced;
        HalfSize = (int)extended;
        LocalMin = center - IntVector.One * HalfSize;
    }

    /// <summary>The number of cells on each side of the center cell.</summary>
    public int HalfSize { get; }

    public int Size => 2 * HalfSize + 1;

    public IntVector LocalMin { get; }

    public DestructionState CalculateCubeDestruction(IntVector position, CubeCell cube)
    {
        float toughness = getPhysicalProperites(cube[Face.Top]).Toughness;
        float squaredDistance = Vector3.DistanceSquared(position.ToVector3(), localPosition);
        if (toughness == 0)
            return DestructionState.NotDestroyed;
        return damageFallOffType switch
        {
            DamageFallOffType.NoFallOff when toughness < centerDamage =>
                squaredDistance < localRadiusReducedSquared ? DestructionState.CompletelyDestroyed
                : squaredDistance < localRadiusExtendedSquared ? DestructionState.OnEdgeOfDestruction
                : DestructionState.NotDestroyed,
            DamageFallOffType.Linear => GetDestructionState(toughness, squaredDistance),
            _ => DestructionState.NotDestroyed,
        };
    }

    /// <summary>Goes inwards until the damage is sufficient.</summary>
    DestructionState GetDestructionState(float toughness, float squaredDistance)
    {
        float next = 0;
        for (int i = fallOffValues.Length - 1; i >= 0 && squaredDistance < fallOffValues[i].SquaredDistance; i--)
        {
            if (toughness < next)
                return DestructionState.CompletelyDestroyed;
            next = fallOffValues[i].Damage;
            if (toughness < next)
                return DestructionState.OnEdgeOfDestruction;
        }
        return DestructionState.NotDestroyed;
    }
}

/// <summary>The damage within one ring around an explosion's center.</summary>
readonly record struct FallOffValue(float SquaredDistance, float Damage)
{
    /// <summary>The width of a ring is the diagonal of a cell.</summary>
    const float SQRT_3 = 1.7320508f;

    /// <summary>Creates the rings from the center outwards, with decreasing damage.</summary>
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
