using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Tells which parts of its shader a thing needs: what light can reach it in this picture, and whether it is seen through water.
/// </summary>
/// <param name="saves">Cards skip by themselves what isn't needed; for them only lamps and shade are left out.</param>
sealed class LightReach(LampGrid lamps, bool saves)
{
    Frustum shaded;
    bool hasShade;
    float waterLevel;

    internal bool Saves => saves;

    /// <summary>Pictures without shade take the forms that the screen has already, where compiling others would halt the game.</summary>
    /// <param name="sunView">Where the sun's shade is known; none where there is no shade.</param>
    internal void Begin(Matrix4x4? sunView)
    {
        hasShade = sunView.HasValue;
        shaded = new(sunView ?? Matrix4x4.Identity);
    }

    /// <summary>From in the water everything is seen through it.</summary>
    internal void SetWater(float level, float eye) => waterLevel = saves && eye >= level ? level : float.PositiveInfinity;

    /// <summary>For what may be anywhere.</summary>
    internal ProgramKind All => saves ? ProgramKind.Everything
        : (lamps.LampCount > 0 ? ProgramKind.Lamps : 0) | (hasShade ? ProgramKind.Shade : 0) | ProgramKind.Water | ProgramKind.Rare;

    internal ProgramKind At(Vector4 sphere, Vector3 extents, out LampSet few)
    {
        few = lamps.Reach(sphere, extents);
        var lit = few.Count == 0 ? 0 : saves && few.Count <= LampSet.Most ? ProgramKind.Lamps | ProgramKind.FewLamps : ProgramKind.Lamps;
        // Each form takes the driver a moment when it is first needed: where much has to be worked out, the rest comes along.
        if (saves && few.Count > LampSet.Most)
            return All;
        return ProgramKind.Rare | lit | ((hasShade ? shaded.Sees(sphere) : saves) ? ProgramKind.Shade : 0)
            | (sphere.Y - extents.Y < waterLevel ? ProgramKind.Water : 0);
    }
}
