/*
 * Switches the sky, the fog, the ambient light and the light on its own object between two looks.
 * Start shows the day, and each press of T flips the flag and calls Apply, which sets everything
 * anew from that flag alone.
 */
namespace Pavuro.Content;

/// <summary>Sun, sky and fog of a test scene. The T key switches between a clear day and dusk.</summary>
sealed class DayAndDusk : Component
{
    bool dusk;

    protected override void Start() => Apply();

    protected override void Update()
    {
        if (!Input.WentDown(Key.T))
            return;
        dusk = !dusk;
        Apply();
    }

    void Apply()
    {
        // Shared by the lower sky, the ground colour and the fog, so that distant things fade into
        // the sky without an edge.
        Color horizon = dusk ? "#C98A86" : "#8FD3FF";
        var sky = Atmosphere.Sky = new Material("Sky");
        sky.SetColor("_TopColor", dusk ? "#2E3A72" : "#2F7FD6");
        sky.SetColor("_BottomColor", horizon);
        sky.SetColor("_GroundColor", horizon);
        sky.SetColor("_SunTint", dusk ? "#FF9A5A" : "#FFF1C4");
        sky.SetFloat("_SunSize", 1);

        Atmosphere.Fog = true;
        Atmosphere.FogColor = horizon;
        Atmosphere.FogMode = FogMode.ExponentialSquared;
        Atmosphere.FogDensity = 0.0021f;
        Atmosphere.Ambient = dusk ? "#5E5C86" : "#7F8DA9";
        Atmosphere.ShadowDistance = 140;

        var light = Get<Light>()!;
        light.Color = dusk ? "#FF9E6B" : "#FFF0D0";
        light.Intensity = dusk ? 0.5f : 0.68f;
        Transform.LocalAngles = dusk ? new(12, 60, 0) : new(46, 55, 0);
        // Must follow the change of angles, as the matrix is read from the turned transform.
        sky.SetMatrix("sunMatrix", Transform.WorldToLocal);
    }
}
