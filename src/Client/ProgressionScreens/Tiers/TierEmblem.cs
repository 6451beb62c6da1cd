namespace Pavuro.Client.ProgressionScreens;

/// <summary>The icon of a tier.</summary>
public sealed class TierEmblem : Component
{
    public required Image Picture { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public Sprite?[] Pictures { get; set; } = [];

    public void Show(GamePassTier tier) => Picture.Sprite = Pictures[(int)tier - 1];
}

/// <summary>Animates an emblem whenever it appears, with rotating rays behind it that slow down and fade.</summary>
public sealed class EmblemEntrance : Component
{
    const float RaysSeconds = 1.6f, Turn = 40;

    /// <summary>The time in seconds at which the emblem is largest.</summary>
    const float SparkingAt = 0.15f;

    float started;
    bool hasSparked;

    public required Rect Emblem { get; set; }

    public required Graphic Rays { get; set; }

    public required InterfaceParticles Sparks { get; set; }

    public int SparkCount { get; set; } = 30;

    /// <summary>The final opacity of the rays.</summary>
    public float RestingLight { get; set; } = 0.25f;

    /// <summary>The size by seconds.</summary>
    public Curve Leap { get; set; } = Curve.Smooth((0, 0.2f), (0.18f, 1.22f), (0.32f, 0.94f), (0.45f, 1));

    public void Begin()
    {
        (started, hasSparked) = (Time.Now, false);
        Show(0);
    }

    protected override void OnEnable() => Begin();

    protected override void Update() => Show(Time.Now - started);

    void Show(float seconds)
    {
        if (seconds > SparkingAt && !hasSparked)
        {
            hasSparked = true;
            Sparks.Burst(SparkCount);
        }
        float size = Leap.Evaluate(seconds), light = MathF.Min(1, seconds / RaysSeconds);
        Emblem.Transform.LocalScale = new(size, size, 1);
        Rays.Color = Rays.Color.WithAlpha(Numbers.Lerp(1, RestingLight, light) * MathF.Min(1, seconds / 0.1f));
        Rays.Transform.LocalRotation = Rotations.FromAngles(0, 0, Turn * light * (2 - light));
    }
}
