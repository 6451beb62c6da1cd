namespace Pavuro.Spare;

/// <summary>How far things are shown, so that there are never too many: the space for them shrinks at once and grows slowly.</summary>
public sealed class DynamicLODDistance
{
    /// <summary>Of the largest space, each second.</summary>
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

    /// <param name="numObjects">How many there are within the largest radius; none when that isn't known.</param>
    public void Update(int numObjects)
    {
        float seconds = WaitForTicks.Diff(lastUpdate) / 1000f;
        lastUpdate = WaitForTicks.GetEnvironmentTick(0);
        float most = MathF.Pow(MaxRadius, 3);
        float space = numObjects > 0 ? most * maxNumObjects / numObjects : MathF.Pow(CurrentRadius, 3) + Growth * most * seconds;
        CurrentRadius = Math.Clamp(MathF.Cbrt(space), minRadius, MaxRadius);
    }
}
