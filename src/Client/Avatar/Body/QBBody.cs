using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The body of a figure, made of cube models. It isn't shown before it has bones that hold its parts.</summary>
[Kind(BlueprintType.Body)]
public sealed class QBBody(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        SceneObject.SetActive(false);
    }
}
