using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Tells which of a picture's lights can reach a thing.</summary>
sealed class LightReach(LampGrid lamps)
{
    Frustum shaded;
    bool hasShade;

    /// <param name="sunView">Where the sun's shade is known; none where there is no shade.</param>
    internal void Begin(Matrix4x4? sunView)
    {
        hasShade = sunView.HasValue;
        shaded = new(sunView ?? Matrix4x4.Identity);
    }

    /// <summary>For what may be anywhere.</summary>
    internal ProgramKind All => (lamps.LampCount > 0 ? ProgramKind.Lamps : 0) | (hasShade ? ProgramKind.Shade : 0);

    internal ProgramKind At(Vector4 sphere) =>
        (lamps.Reach(sphere) ? ProgramKind.Lamps : 0) | (hasShade && shaded.Sees(sphere) ? ProgramKind.Shade : 0);
}
