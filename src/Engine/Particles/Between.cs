namespace Pavuro.Engine;

/// <summary>A value drawn anew each time from a range; a single number is always that number.</summary>
public readonly record struct Between(float Least, float Most)
{
    public static implicit operator Between(float value) => new(value, value);

    public float Pick(Random random) => Least == Most ? Least : Least + (Most - Least) * random.NextSingle();
}
