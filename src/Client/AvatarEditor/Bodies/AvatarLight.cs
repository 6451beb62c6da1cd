using Pavuro.Client.Themes;

namespace Pavuro.Client.AvatarEditor;

/// <summary>The soft lighting of the avatar editor, which shows all sides and colors of an avatar clearly.</summary>
public sealed class AvatarLight : Component
{
    /// <summary>Less sunlight and more ambient light.</summary>
    const float SunIntensity = 0.3f, Exposure = 1.25f;

    /// <summary>The blue ambient light of the sky would turn pink into lilac, and black into navy.</summary>
    static readonly Color ambientTint = new(1.75f, 1.42f, 1.1f);

    Theme theme = null!;

    bool IsOn
    {
        set => (theme.IsActive, Atmosphere.AmbientTint) = (value, value ? ambientTint : Color.White);
    }

    /// <summary>Images are taken in full daylight, in which other players see the avatar.</summary>
    internal static Texture TakeInDaylight(Func<Texture> take)
    {
        if (SessionState.Find<AvatarLight>().OrNull() is not { } light)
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
        if (theme.OrNull() is { } shown)
            ThemeRepository.EndPreview(shown);
    }
}
