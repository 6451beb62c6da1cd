namespace Pavuro.Client.Logic;

/// <summary>A lamp with ready-made settings.</summary>
public sealed class QBPointLightPreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBPointLight(data, worldObjects)
{
    public override void Initialize()
    {
        if (Data?.ContainsKey("color") != true)
            Log.Error($"{this} has no color");
        base.Initialize();
    }
}
