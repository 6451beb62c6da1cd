/*
 * Shows a lamp with a halo, and switches both with the input state. Initialize applies the data
 * and then the input, while a later data update only applies the data again. Settings that are
 * missing or of another type are skipped, so the light keeps what it had.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A light that logic can switch. Without links it is on.</summary>
[Kind(WorldObjectType.PointLight)]
public class QBPointLight : QBLogicObject
{
    /// <summary>Size of the halo for each meter of the light's range, and its minimum.</summary>
    const float HaloScale = 1 / 20f, MinimumScale = 0.03f;

    readonly QBPointLightObject lightObject;

    public QBPointLight(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        lightObject = (QBPointLightObject)Component!;
        // Keeps the light off until Initialize has applied the data and the input state.
        lightObject.PointLight.Enabled = false;
        Scale = Vector3.One;
    }

    /// <summary>The halo is visible while the light is on, unless the builder hides it.</summary>
    bool IsHaloVisible => lightObject.PointLight.Enabled && Data!.GetValueOrDefault("hide") is false;

    public override void Initialize()
    {
        base.Initialize();
        SetLightToData();
        OnInputStateChanged();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        SetLightToData();
    }

    public override void OnInputStateChanged()
    {
        // Must come before the halo's update, because IsHaloVisible reads this flag.
        lightObject.PointLight.Enabled = InputState;
        lightObject.PointLightPlaneMesh.Object.SetActive(IsHaloVisible);
    }

    void SetLightToData()
    {
        var light = lightObject.PointLight;
        if (Data!.GetValueOrDefault("color") is float[] { Length: >= 3 } color)
        {
            light.Color = new(color[0], color[1], color[2]);
            lightObject.PointLightPlaneMesh.Material.SetColor("_TintColor", light.Color);
        }
        // Intensity and range are only applied together. The halo grows with the range: 10 m gives
        // a scale of 0.5, and 0.6 m or less gives the minimum of 0.03.
        if (Data!.GetValueOrDefault("intensity") is float intensity && Data!.GetValueOrDefault("range") is float range)
        {
            (light.Intensity, light.Range) = (intensity, range);
            lightObject.PointLightPlaneTransform.LocalScale = new(MathF.Max(range * HaloScale, MinimumScale));
        }
        // The setting counts from 1, so 2 picks the second texture. Numbers outside the list, such
        // as 0, fall back to the first.
        if (Data!.GetValueOrDefault("halo") is int halo)
            lightObject.PointLightPlaneMesh.Material.MainTexture =
                lightObject.HaloTextures.ElementAtOrDefault(halo - 1).OrNull() ?? lightObject.HaloTextures[0];
        // New data can change "hide" without any change of the input.
        lightObject.PointLightPlaneMesh.Object.SetActive(IsHaloVisible);
        SetupCulling(lightObject.VisualObject, light.Range);
    }
}

public sealed class QBPointLightObject : ObjectTemplate
{
    public required Light PointLight { get; set; }

    public required SceneObject VisualObject { get; set; }

    /// <summary>The halos that builders can choose from.</summary>
    public Texture[] HaloTextures { get; set; } = [];

    /// <summary>Renders the halo.</summary>
    public required MeshRenderer PointLightPlaneMesh { get; set; }

    public required Transform PointLightPlaneTransform { get; set; }
}
