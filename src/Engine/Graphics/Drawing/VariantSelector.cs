using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Selects the parts of the shader that an object needs: which lights can reach it in this image, and whether it is seen through water.
/// </summary>
/// <param name="saves">
/// Whether to leave out everything that isn't needed. GPUs skip it by themselves, so only lights and shadows are left out for them.
/// </param>
sealed class VariantSelector(LightClusters lamps, bool saves)
{
    Frustum shaded;
    bool hasShade;
    float waterLevel;

    internal bool Saves => saves;

    /// <summary>
    /// Images without shadows use the shader variants that the screen has already compiled, if compiling others would stall the game.
    /// </summary>
    /// <param name="sunView">The area that the shadow map covers. Null if there are no shadows.</param>
    internal void Begin(Matrix4x4? sunView)
    {
        hasShade = sunView.HasValue;
        shaded = new(sunView ?? Matrix4x4.Identity);
    }

    /// <summary>If the camera is underwater, everything is seen through water.</summary>
    internal void SetWater(float level, float eye) => waterLevel = saves && eye >= level ? level : float.PositiveInfinity;

    /// <summary>For objects that may be anywhere.</summary>
    internal ShaderVariant All => saves ? ShaderVariant.Everything
        : (lamps.LampCount > 0 ? ShaderVariant.Lights : 0) | (hasShade ? ShaderVariant.Shadows : 0) | ShaderVariant.Water
        | ShaderVariant.Rare;

    internal ShaderVariant At(Vector4 sphere, Vector3 extents, out LightSet few)
    {
        few = lamps.Reach(sphere, extents);
        var lit = few.Count == 0 ? 0 : saves && few.Count <= LightSet.MaxCount ? ShaderVariant.Lights | ShaderVariant.FewLights
            : ShaderVariant.Lights;
        // The driver needs a moment to compile each variant. If an object needs a lot of computation, the other parts are included, too.
        if (saves && few.Count > LightSet.MaxCount)
            return All;
        return ShaderVariant.Rare | lit | ((hasShade ? shaded.Sees(sphere) : saves) ? ShaderVariant.Shadows : 0)
            | (sphere.Y - extents.Y < waterLevel ? ShaderVariant.Water : 0);
    }
}
