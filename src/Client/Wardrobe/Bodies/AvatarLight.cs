using Pavuro.Client.Themes;

namespace Pavuro.Client.Wardrobe;

/// <summary>The soft light in which players shape their avatars: it hides no side of them.</summary>
public sealed class AvatarLight : Component
{
    /// <summary>Less sun, and more of the light that comes from everywhere.</summary>
    const float SunIntensity = 0.3f, Exposure = 1.25f, AmbientIntensity = 1.4f;

    Theme theme = null!;

    bool IsOn
    {
        set => (theme.IsActive, Atmosphere.AmbientIntensity) = (value, value ? AmbientIntensity : 1);
    }

    /// <summary>Pictures are taken in full daylight, as everybody else sees avatars.</summary>
    internal static Texture TakeInDaylight(Func<Texture> take)
    {
        if (SessionState.Find<AvatarLight>().OrNone() is not { } light)
            return take();
        light.IsOn = false;
        try
        {
            return take();
        }
        finally
        {
            light.IsOn = true;
        }
    }

    protected override void OnCreate()
    {
        SessionState.Set(this);
        theme = ThemeRepository.Instance!.Create("Normal", []);
        ThemeRepository.BeginPreview(theme);
        theme.Set("sunLightIntensity", SunIntensity);
        theme.Set("exposure", Exposure);
        IsOn = true;
    }

    protected override void OnDestroy()
    {
        Atmosphere.AmbientIntensity = 1;
        if (theme.OrNone() is { } shown)
            ThemeRepository.EndPreview(shown);
    }
}
