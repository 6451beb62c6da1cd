using Pavuro.Client.Avatar;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The seats of a vehicle. It lets players ask for them, and puts those there to whom the server has given one. Whoever drives, his
/// client tells from then on where the vehicle is.
/// </summary>
public sealed class VehicleSeatManager : Component
{
    QBVehicleBase vehicle = null!;
    UseInteractor? useInteractor;

    public event Action? OnSeatOccupiedChange;

    /// <summary>A seat's number is its place here.</summary>
    public VehicleSeatBase[] Seats { get; set; } = [];

    /// <summary>Who stands in it can get in.</summary>
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public int OccupiedSeatsCount { get; private set; }

    /// <summary>Nobody gets in any more.</summary>
    public bool EnterVehicleDisabled
    {
        get;
        set
        {
            field = value;
            UpdateVolume();
        }
    }

    /// <summary>None for a vehicle that nobody drives.</summary>
    public VehicleSeatBase? DriverSeat => Array.FindLast(Seats, static seat => seat.SeatType == SeatType.Driver);

    public void Init(QBVehicleBase vehicle)
    {
        this.vehicle = vehicle;
        for (int i = 0; i < Seats.Length; i++)
            Seats[i].SeatID = i;
        vehicle.IsVehicleDead.OnChange += _ => UpdateVolume();
        useInteractor = new(vehicle, TriggerBoxEvents.Object, TriggerBoxEvents, Use)
        {
            ResetsOthers = true,
            CheckCanUse = user => !vehicle.IsDead && !IsRefused(user, AvatarModifierEffect.DisableVehicles),
        };
        useInteractor.UpdateData();
        // They were there before this player came.
        foreach (var passenger in vehicle.Children.OfType<QBAvatar>())
            if (passenger.IsSeated)
            {
                SetToSeat(passenger);
                vehicle.Welcome(passenger);
                OnSeatOccupiedChange?.Invoke();
            }
    }

    protected override void OnDestroy() => useInteractor?.Destroy();

    /// <summary>Something that acts on the user keeps him away.</summary>
    public static bool IsRefused(int user, AvatarModifierEffect effect) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(user)?.SceneObject.Get<QBInteractableBase>()?.HasModifierEffect(effect) == true;

    public void AttachWorldObjectToSeat(QBAvatar user, byte seat)
    {
        TransferOwnership(user);
        vehicle.TransferChild(user.Id);
        // From now on the vehicle tells where he is.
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

    bool Use(int user) => !vehicle.IsDead && DriverSeat.OrNone() is { } seat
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
        // What this player's client would still have to tell is no longer its business.
        if (values.ContainsRuntimeVariables(vehicle.Id))
            values.RemoveRuntimeDataVariables(vehicle.Id);
        vehicle.OwnerActorNr = driver.OwnerActorNr;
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
