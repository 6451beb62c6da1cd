using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A star to be collected.</summary>
[Kind(WorldObjectType.CollectibleItem)]
public sealed class QBCollectible : QBLogicObject
{
    public QBCollectible(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        TakenByList = RuntimeDataVariables.New("takenByList", 1, writeThrough: false);

    public QBRuntimeDataVariable TakenByList { get; }

    /// <summary>A player has taken it. Being built here.</summary>
    public void OnPickup(int actorNr)
    {
    }
}
