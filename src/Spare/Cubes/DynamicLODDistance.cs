namespace Pavuro.Spare;

/// <summary>Adapts the view distance to the number of objects: it shrinks immediately when there are too many, and grows slowly.</summary>
public sealed class DynamicLODDistance
{
    /// <summary>Per second, as a fraction of the maximum volume.</summary>
    const float Growth = 0.1f;

    readonly float minRadius;
    readonly int maxNumObjects;
    int lastUpdate = WaitForTicks.GetEnvironmentTick(0);

    public DynamicLODDistance(float minRadius, float maxRadius, int maxNumObjects)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(minRadius);
        ArgumentOutOfRangeException.ThrowIfLessThan(maxRadius, minRadius);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(maxNumObjects);
        (this.minRadius, this.maxNumObjects) = (minRadius, maxNumObjects);
        (CurrentRadius, MaxRadius) = (minRadius, maxRadius);
    }

    public float MaxRadius { get; }

    public float CurrentRadius { get; private set; }

    /// <param name="numObjects">Number of objects within the maximum radius. 0 if unknown.</param>
    public void Update(int numObjects)
    {
        float seconds = WaitForTicks.Diff(lastUpdate) / 1000f;
        lastUpdate = WaitForTicks.GetEnvironmentTick(0);
        float most = MathF.Pow(MaxRadius, 3);
        float space = numObjects > 0 ? most * maxNumObjects / numObjects : MathF.Pow(CurrentRadius, 3) + Growth * most * seconds;
        CurrentRadius = Math.Clamp(MathF.Cbrt(space), minRadius, MaxRadius);
    }
}
