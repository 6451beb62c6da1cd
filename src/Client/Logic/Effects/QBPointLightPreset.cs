/*
 * Logs an error if the data has no color, before QBPointLight applies it. Initialization goes on,
 * and the light's color stays as it was.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A light with predefined settings.</summary>
[Kind(WorldObjectType.LightPreset)]
public sealed class QBPointLightPreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBPointLight(data, worldObjects)
{
    public override void Initialize()
    {
        if (Data?.ContainsKey("color") != true)
            Log.Error($"{this} has no color");
        base.Initialize();
    }
}
