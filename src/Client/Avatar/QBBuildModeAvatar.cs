using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A builder's figure.</summary>
public abstract class QBBuildModeAvatar : QBGroup
{
    protected QBBuildModeAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        CurrentItem = RuntimeDataVariables.New("currentItem", 0, writeThrough: true);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
    }

    /// <summary>The pointer with which builders show each other what they do.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }
}
