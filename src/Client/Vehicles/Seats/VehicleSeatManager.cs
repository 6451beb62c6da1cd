using Pavuro.Client.Avatars;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The seats of a vehicle. Sends requests for seats, and seats the avatars that the server has accepted. The client of the driver reports
/// the position of the vehicle.
/// </summary>
public sealed class VehicleSeatManager : Component
{
    QBVehicleBase vehicle = null!;
    UseInteractor? useInteractor;

    public event Action? OnSeatOccupiedChange;

    /// <summary>Each seat's index is its <see cref="VehicleSeatBase.SeatID"/>.</summary>
    public VehicleSeatBase[] Seats { get; set; } = [];

    /// <summary>Avatars in this volume can get in.</summary>
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public int OccupiedSeatsCount { get; private set; }

    /// <summary>Whether nobody can get in.</summary>
    public bool EnterVehicleDisabled
    {
        get;
        set
        {
            field = value;
            UpdateVolume();
        }
    }

    /// <summary>Null for a vehicle that can't be driven.</summary>
    public VehicleSeatBase? DriverSeat => Array.FindLast(Seats, static seat => seat.SeatType == SeatType.Driver);

    public void Init(QBVehicleBase vehicle)
    {
        this.vehicle = vehicle;
        for (int i = 0; i < Seats.Length; i++)
            Seats[i].SeatID = i;
        vehicle.IsVehicleDead.OnChange += _ => UpdateVolume();
        useInteractor = new(vehicle, TriggerBoxEvents.Object, TriggerBoxEvents, Use)
        {
            CheckCanUse = user => !vehicle.IsDead && !IsRefused(user, AvatarModifierEffect.DisableVehicles),
        };
        useInteractor.UpdateData();
        // These passengers were in the vehicle before the local player joined.
        foreach (var passenger in vehicle.Children.OfType<QBAvatar>())
            if (passenger.IsSeated)
            {
                SetToSeat(passenger);
                vehicle.Welcome(passenger);
                OnSeatOccupiedChange?.Invoke();
            }
    }

    protected override void OnDestroy() => useInteractor?.Destroy();

    /// <summary>Whether a modifier prevents the user from getting in.</summary>
    public static bool IsRefused(int user, AvatarModifierEffect effect) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(user)?.SceneObject.Get<QBInteractableBase>()?.HasModifierEffect(effect) == true;

    public void AttachWorldObjectToSeat(QBAvatar user, byte seat)
    {
        TransferOwnership(user);
        vehicle.TransferChild(user.Id);
        // From now on, the avatar's position depends on the vehicle.
        QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(user.Id);
        user.SeatID = seat;
        SetToSeat(user);
        if (user is QBAvatarLocal driver)
            Seats[seat].TakeOver(driver);
        OnSeatOccupiedChange?.Invoke();
    }

    public void DetachFromSeat(QBAvatar user)
    {
        var seat = Seats[user.SeatID];
        user.SceneObject.SetParent(vehicle.SceneObject, keepWorldPose: false);
        (user.Position, user.Rotation) = (seat.Transform.LocalPosition - QBAvatar.CharacterControllerCenterOffset,
            seat.Transform.LocalRotation);
        QBGameControllerBase.WOCM.RootGroup.TransferChild(user.Id);
        user.SeatID = -1;
        if (user is QBAvatarLocal driver)
            seat.LetGo(driver);
        seat.Detach(user);
        OccupiedSeatsCount--;
        UpdateVolume();
        OnSeatOccupiedChange?.Invoke();
    }

    bool Use(int user) => !vehicle.IsDead && DriverSeat.OrNull() is { } seat
        && QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(vehicle.Id, user, seat);

    void TransferOwnership(QBAvatar driver)
    {
        if (driver.OwnerActorNr == vehicle.OwnerActorNr)
            return;
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        if (network.GetNetworkObject(vehicle.Id) is QBNetworkListener listener && driver is QBAvatarLocal)
            listener.SetOwnerTransformToMostResentPackage();
        network.RemoveNetworkObject(vehicle.Id);
        var values = QBGameControllerBase.Game.RuntimeVariableNetworkManager;
        // Changes that this client hasn't sent yet are obsolete.
        if (values.ContainsRuntimeVariables(vehicle.Id))
            values.RemoveRuntimeDataVariables(vehicle.Id);
        vehicle.OwnerActorNr = driver.OwnerActorNr;
        vehicle.RuntimeDataVariables.MarkAsSent();
        vehicle.SetNetworkObject(driver is QBAvatarLocal);
    }

    void SetToSeat(QBAvatar passenger)
    {
        var seat = Seats[passenger.SeatID];
        passenger.SceneObject.SetParent(seat.AvatarAttachPoint, keepWorldPose: false);
        (passenger.Position, passenger.Rotation) = (-QBAvatar.CharacterControllerCenterOffset, Quaternion.Identity);
        seat.Attach(passenger);
        OccupiedSeatsCount++;
        UpdateVolume();
    }

    void UpdateVolume() => TriggerBoxEvents.Collider.Enabled =
        !vehicle.IsDead && !EnterVehicleDisabled && OccupiedSeatsCount < Seats.Length;
}
