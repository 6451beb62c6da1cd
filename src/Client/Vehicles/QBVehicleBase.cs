using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>What players can drive. So far they only sit in it: its seats and how it is driven are being built here.</summary>
public abstract partial class QBVehicleBase : QBBlueprintBase
{
    LocalObjectsBase? localObjects;

    protected QBVehicleBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        IsVehicleDead = RuntimeDataVariables.New("isDead", 0, writeThrough: true);
    }

    public QBRuntimeDataVariable IsVehicleDead { get; }

    /// <summary>The health with which this kind of vehicle starts, and the most that it can have.</summary>
    protected float DefaultHealth => Kind.NewRuntimeData().GetDataValue<float>("health");

    /// <summary>An avatar takes a seat and moves along from now on.</summary>
    public virtual void Enter(QBAvatar vehicleUser, byte seatID)
    {
        vehicleUser.BeforeVehicleEntered();
        TransferChild(vehicleUser.Id);
        QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(vehicleUser.Id);
        vehicleUser.SeatID = seatID;
        if (vehicleUser is QBAvatarLocal driver && (localObjects ??= CreateLocalObjects(seatID, driver)) is { } controlled)
        {
            QBGameControllerBase.Game.PlayerController.Push(controlled);
            driver.SetAnimation("Idle");
            controlled.Enter();
        }
        vehicleUser.OnEnterVehicle();
    }

    /// <summary>The player at this machine drives it no longer.</summary>
    public void LeaveLocal() => localObjects?.Leave();

    /// <summary>An avatar gets up.</summary>
    public void Detach(QBAvatar vehicleUser)
    {
        QBGameControllerBase.WOCM.RootGroup.TransferChild(vehicleUser.Id);
        vehicleUser.SeatID = -1;
    }

    public override void Initialize()
    {
        base.Initialize();
        SetNetworkObject(OwnerActorNr != 0 && OwnerActorNr == QBGameControllerBase.LocalPlayer?.ActorNr);
    }

    /// <summary>For the player at this machine, who takes that seat. None for a vehicle that can't be driven.</summary>
    protected virtual LocalObjectsBase? CreateLocalObjects(byte seatID, QBAvatarLocal vehicleUser) => null;
}
