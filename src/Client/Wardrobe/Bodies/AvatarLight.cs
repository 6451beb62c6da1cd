using Pavuro.Client.Themes;

namespace Pavuro.Client.Wardrobe;

/// <summary>The soft light in which players shape their avatars: it hides no side of them.</summary>
public sealed class AvatarLight : Component
{
    /// <summary>Less sun, and more of the light that comes from everywhere.</summary>
    const float SunIntensity = 0.3f, Exposure = 1.25f;

    Theme theme = null!;

    /// <summary>Pictures are taken in full daylight, as everybody else sees avatars.</summary>
    internal static Texture TakeInDaylight(Func<Texture> take)
    {
        if (SessionState.Find<AvatarLight>().OrNone() is not { } light)
            return take();
        light.theme.IsActive = false;
        try
        {
            return take();
        }
        finally
        {
            light.theme.IsActive = true;
        }
    }

    protected override void OnCreate()
    {
        SessionState.Set(this);
        theme = ThemeRepository.Instance!.Create("Normal", []);
        ThemeRepository.BeginPreview(theme);
        theme.Set("sunLightIntensity", SunIntensity);
        theme.Set("exposure", Exposure);
    }

    protected override void OnDestroy()
    {
        if (theme.OrNone() is { } shown)
            ThemeRepository.EndPreview(shown);
    }
}
