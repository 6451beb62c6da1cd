/*
 * Keeps a slider and the day cycle given to Initialize in step: each frame the slider takes the
 * cycle's hour, and moving the slider writes the hour back and pauses the cycle. The strip is
 * painted again only when the cycle's colors differ from those last shown. Until Initialize has
 * run, Update and Toggle do nothing.
 */
using Pavuro.Client.Themes;

namespace Pavuro.Client.ThemeScreens;

/// <summary>
/// Shows the colors of the theme's day as a strip. The owner can preview any hour and pause the time, without affecting other players.
/// </summary>
public sealed class ThemeClock : Component
{
    const int Steps = 200;

    DayNightCycle? cycle;
    SkyColors? shown;

    public required Slider Slider { get; set; }

    /// <summary>Behind the slider.</summary>
    public required RawImage Colors { get; set; }

    /// <summary>Covers the rest of the day.</summary>
    public required Rect Ahead { get; set; }

    public required SceneObject PlayImage { get; set; }

    public required SceneObject PauseImage { get; set; }

    public void Initialize(DayNightCycle cycle)
    {
        this.cycle = cycle;
        Slider.Changed += hour =>
        {
            cycle.IsPaused = true;
            cycle.TimeOfDay = hour;
        };
    }

    public void Toggle()
    {
        if (cycle.OrNull() is { } day)
            day.IsPaused = !day.IsPaused;
    }

    protected override void Update()
    {
        if (cycle.OrNull() is not { } day)
            return;
        // Must not raise Changed, or the handler from Initialize would pause the cycle.
        Slider.SetQuietly(day.TimeOfDay);
        // A day runs from 0 to 100: at 25 the cover begins a quarter of the way along and reaches
        // the right end.
        Ahead.Anchor = new(new(day.TimeOfDay / 100, 0), Vector2.One, new(0.5f));
        PlayImage.SetActive(day.IsPaused);
        PauseImage.SetActive(!day.IsPaused);
        if (shown != day.Colors)
            Paint(day.Colors);
    }

    protected override void OnDestroy() => Colors.Texture.OrNull()?.Destroy();

    void Paint(SkyColors colors)
    {
        shown = colors;
        byte[] pixels = new byte[Steps * 4];
        for (int i = 0; i < Steps; i++)
        {
            // Pixel 50 of 200 shows hour 25, and the last one, 199, hour 99.5.
            float hour = i * 100f / Steps;
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), Color.Lerp(colors.GetTop(hour), colors.GetBottom(hour),
                0.6f).WithAlpha(1).ToBytes());
        }
        Colors.Texture.OrNull()?.Destroy();
        Colors.Texture = new(Steps, 1, pixels) { Wrap = TextureWrap.Clamp };
    }
}
