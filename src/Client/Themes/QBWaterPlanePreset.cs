/*
 * Logs an error for a preset sea that arrives without a color, before base.Initialize fills in the
 * default, then continues as usual.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>A sea with ready-made settings.</summary>
[Kind(WorldObjectType.WaterPlanePreset)]
public sealed class QBWaterPlanePreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBWaterPlane(data, worldObjects)
{
    public override void Initialize()
    {
        if (Data?.ContainsKey("waterColor") != true)
            Log.Error("Inserted Preset Waterplane without any color data");
        base.Initialize();
    }
}
