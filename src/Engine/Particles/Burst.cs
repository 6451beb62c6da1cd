namespace Pavuro.Engine;

/// <summary>Particles that appear at once, so many seconds after the start.</summary>
public readonly record struct Burst(float Time, int Least, int Most)
{
    public Burst(float time, int count) : this(time, count, count) { }
}
