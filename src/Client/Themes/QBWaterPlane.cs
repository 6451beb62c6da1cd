/*
 * Registers the cube with the water manager and passes its color on to the sea and to the cube's
 * own material. Initialize registers first, then fills in a missing color and applies it through
 * OnDataUpdate; Destroy unregisters.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The sea around the world, at the height of this cube.</summary>
[Kind(WorldObjectType.WaterPlane)]
public class QBWaterPlane(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    const string ColorKey = "waterColor";

    readonly WaterPlaneManager? waterManager = QBGameControllerBase.WaterPlaneManager;

    public override Vector3 WorldPivot => WorldPosition;

    public override void Initialize()
    {
        base.Initialize();
        waterManager.OrNull()?.AddWaterPlaneLogicCube(this);
        // TryAdd keeps a stored color and adds the kind's default only if the key is missing.
        Data!.TryAdd(ColorKey, Kind.NewData()[ColorKey]);
        OnDataUpdate();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        // A missing or too short color is ignored, so the previous one stays.
        if (Data!.GetValueOrDefault(ColorKey) is not float[] { Length: >= 3 } color)
            return;
        waterManager.OrNull()?.WaterColor = new(color[0], color[1], color[2], 0.8f);
        Component!.MeshRenderers[0].Material.SetColor("_MaskedColor", new(color[0], color[1], color[2]));
    }

    public override void Destroy()
    {
        waterManager.OrNull()?.RemoveWaterPlaneLogicCube(this);
        base.Destroy();
    }
}

/// <summary>A sea with preset colors.</summary>
[Kind(WorldObjectType.WaterPlanePreset)]
public sealed class QBWaterPlanePreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBWaterPlane(data, worldObjects)
{
    public override void Initialize()
    {
        // Checked before base.Initialize, which would add the default color and hide the gap.
        if (Data?.ContainsKey("waterColor") != true)
            Log.Error("Inserted Preset Waterplane without any color data");
        base.Initialize();
    }
}
