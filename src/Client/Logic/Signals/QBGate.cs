using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A block that makes new signals of those that it gets. What it does stands with its kind; here is only what builders see of it.</summary>
public abstract class QBGate(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    const float CullingRadius = 2;

    protected override bool HasVisualsInPlaymode => false;

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(SceneObject, CullingRadius);
    }
}
