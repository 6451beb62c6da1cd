using Pavuro.Client.Themes;

namespace Pavuro.Client.Wardrobe;

/// <summary>The soft light in which players shape their avatars: it hides no side of them, and no colour.</summary>
public sealed class AvatarLight : Component
{
    /// <summary>Less sun, and more of the light that comes from everywhere.</summary>
    const float SunIntensity = 0.3f, Exposure = 1.25f;

    /// <summary>The sky's blue would turn pink into lilac, and black into navy.</summary>
    static readonly Color ambientTint = new(1.75f, 1.42f, 1.1f);

    Theme theme = null!;

    bool IsOn
    {
        set => (theme.IsActive, Atmosphere.AmbientTint) = (value, value ? ambientTint : Color.White);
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
        Atmosphere.AmbientTint = Color.White;
        if (theme.OrNone() is { } shown)
            ThemeRepository.EndPreview(shown);
    }
}
