using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>What players can drive.</summary>
public abstract class QBVehicleBase : QBBlueprintBase
{
    protected QBVehicleBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        IsVehicleDead = RuntimeDataVariables.New("isDead", 0, writeThrough: true);
    }

    public QBRuntimeDataVariable IsVehicleDead { get; }

    /// <summary>The health with which this kind of vehicle starts, and the most that it can have.</summary>
    protected float DefaultHealth => Kind.NewRuntimeData().GetDataValue<float>("health");

    /// <summary>An avatar takes a seat and moves along from now on.</summary>
    public virtual void Enter(QBAvatar vehicleUser, byte seatID) => vehicleUser.SceneObject.SetParent(SceneObject);

    public override void Initialize()
    {
        base.Initialize();
        SetNetworkObject(OwnerActorNr != 0 && OwnerActorNr == QBGameControllerBase.LocalPlayer?.ActorNr);
    }
}
