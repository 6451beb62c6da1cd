namespace Pavuro.Client.Logic;

/// <summary>A lamp that logic can switch.</summary>
public class QBPointLight(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBPointLightTemplate, worldObjects)
{
    public override bool HasInputConnector => true;
}
