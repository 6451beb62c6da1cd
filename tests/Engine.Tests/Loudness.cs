namespace Pavuro.Engine.Tests;

/// <summary>Measures the volume of a sound card that renders into memory.</summary>
static class Loudness
{
    /// <summary>The volume of both channels, after previous changes have taken effect.</summary>
    public static (float Left, float Right) Of(SoundCard card, int frequency)
    {
        var samples = new float[frequency / 10 * 2];
        for (int i = 0; i < 3; i++)
        {
            Loop.Frame(0.1f);
            card.Render(samples);
        }
        float left = 0, right = 0;
        for (int i = 0; i < samples.Length; i += 2)
        {
            left += samples[i] * samples[i];
            right += samples[i + 1] * samples[i + 1];
        }
        return (MathF.Sqrt(left * 2 / samples.Length), MathF.Sqrt(right * 2 / samples.Length));
    }
}
