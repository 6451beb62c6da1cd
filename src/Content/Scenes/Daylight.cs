namespace Pavuro.Content;

/// <summary>A clear afternoon: warm sun from the upper left, bluish shadows, and distant objects that fade into the horizon.</summary>
static class Daylight
{
    internal static readonly Color Horizon = "#A9DCF7", Zenith = "#2F7FD6";

    /// <summary>The basis of small scenes: a camera, the sun, and grass.</summary>
    internal static IEnumerable<SceneObject> Lawn()
    {
        yield return Create();
        yield return new SceneObject("Camera")
        {
            Transform = { LocalPosition = new(0, 3, -8), LocalAngles = new(12, 0, 0) },
            Components = { new Camera(), new AudioListener() },
        };
        yield return new SceneObject("Ground")
        {
            Transform = { LocalScale = new(400, 1, 400) },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#68B953" } } },
        };
    }

    /// <summary>
    /// Sets sky, fog and ambient light, and returns the sun. The default haze suits small scenes, but would hide a whole world.
    /// </summary>
    internal static SceneObject Create(float height = 42, float haze = 0.0065f)
    {
        var sky = Atmosphere.Sky = Sky();
        (Atmosphere.Fog, Atmosphere.FogMode, Atmosphere.FogColor, Atmosphere.FogDensity) =
            (true, FogMode.ExponentialSquared, Horizon, haze);
        (Atmosphere.Ambient, Atmosphere.AmbientTint) = ("#7088AB", Color.White);
        var sun = new SceneObject("Sun")
        {
            Transform = { LocalAngles = new(height, 52, 0) },
            Components = { new Light { Kind = LightKind.Directional, Color = "#FFE6BF", Intensity = 0.72f, ShadowStrength = 0.9f } },
        };
        sky.SetMatrix("sunMatrix", sun.Transform.WorldToLocal);
        return sun;
    }

    /// <summary>A sky with small clouds all around.</summary>
    internal static Material Sky()
    {
        var sky = new Material("Sky") { Name = "Sky" };
        sky.SetColor("_TopColor", Zenith);
        sky.SetColor("_BottomColor", Horizon);
        sky.SetColor("_GroundColor", "#7FB2C9");
        sky.SetColor("_SunTint", "#FFF1C4");
        sky.SetFloat("_SunSize", 1);
        var clouds = Assets.Texture("sky/clouds");
        clouds.Filter = TextureFilter.Bilinear;
        sky.SetTexture("_Clouds", clouds);
        sky.SetColor("_CloudsColor", Color.Lerp(Horizon, Color.White, 0.6f));
        sky.SetFloat("_CloudsOffset", 0.2f);
        return sky;
    }
}
