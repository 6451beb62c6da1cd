using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;

namespace Pavuro.Client.Flow;

/// <summary>Light, a beam and stars above players who have just won, so that everybody sees who and where they are.</summary>
public sealed class WinnerGlow : Component
{
    /// <summary>In seconds.</summary>
    const float Comes = 0.15f, Goes = 1.2f, Lasts = 2.4f;

    QBAvatar winner = null!;
    float age, brightness;

    public required Light Light { get; set; }

    public required LineRenderer Beam { get; set; }

    /// <param name="template">Has a <see cref="WinnerGlow"/> component.</param>
    public static void Start(SceneObject template, RoundResult result)
    {
        foreach (var player in result.Players)
        {
            if (QBAvatar.FindSeen(player) is not { } avatar)
                continue;
            var glow = template.Copy().Get<WinnerGlow>()!;
            (glow.winner, glow.brightness) = (avatar, glow.Light.Intensity);
            glow.Show();
        }
    }

    protected override void LateUpdate()
    {
        age += Time.Delta;
        if (age < Lasts && winner.SceneObject.OrNull() is { IsActive: true })
            Show();
        else
            Object.Destroy();
    }

    void Show()
    {
        Transform.Position = winner.Transform.Position;
        float shown = Math.Clamp(MathF.Min(age / Comes, (Lasts - age) / Goes), 0, 1);
        Light.Intensity = brightness * shown;
        Beam.StartColor = Color.White.WithAlpha(shown);
    }
}
