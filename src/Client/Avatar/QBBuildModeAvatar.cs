using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A builder's figure.</summary>
public abstract class QBBuildModeAvatar : QBGroup
{
    protected QBBuildModeAvatar(WorldObjectTable data, SceneObject template, WorldObjectMap worldObjects) : base(data, template, worldObjects)
    {
        CurrentItem = RuntimeDataVariables.New("currentItem", 0, writeThrough: true);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
    }

    /// <summary>The pointer with which builders show each other what they do.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }
}
