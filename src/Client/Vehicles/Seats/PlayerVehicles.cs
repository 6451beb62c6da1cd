using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The vehicles that the local player controls. Requests seats from the server, one at a time. Abandoned vehicles continue to move for a
/// while.
/// </summary>
[OnlyInSessions("game.Find<PlayerVehicles>()")]
public sealed class PlayerVehicles : IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate
{
    /// <summary>Maximum number of objects that the player can control at the same time, including abandoned vehicles.</summary>
    const int MaxLocalControlledObjects = 4;

    /// <summary>Seconds until an abandoned vehicle is removed.</summary>
    const float TimeBeforeUnregister = 30;

    readonly QBWorldObjectClientManagerNetwork worldObjects;
    readonly QBLocalObjectController steering;
    readonly Dictionary<int, DismountedPlayerControlledObject> dismounted = [];

    /// <param name="steering">Controls the player's current avatar and vehicle.</param>
    public PlayerVehicles(QBWorldObjectClientManagerNetwork worldObjects, QBLocalObjectController steering)
    {
        (this.worldObjects, this.steering) = (worldObjects, steering);
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
    }

    /// <summary>Ids of all objects that this client moves for its player.</summary>
    public HashSet<int> LocalControlledWorldObjects => [.. dismounted.Keys, .. steering.SteeredIds];

    /// <summary>The request that the server hasn't answered yet.</summary>
    IAttachInterface? Pending
    {
        get;
        set
        {
            field = value;
            steering.IsEnteringVehicle = value is AttachState;
        }
    }

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (dismounted.Count == 0 || QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        bool isRoundOver = QBGameControllerBase.Game.IsRoundOver;
        // Copied, because an abandoned vehicle can run into the player's current one and make its driver leave.
        foreach (var (id, left) in dismounted.ToArray())
        {
            if (!worldObjects.Contains(id))
            {
                dismounted.Remove(id);
            }
            // The player may be getting in again.
            else if ((isRoundOver || left.ReadyToUnRegister) && Pending is not AttachState)
            {
                // The server no longer accepts its position.
                QBGameControllerBase.Game.TransformNetworkManager.RemoveNetworkObject(id);
                worldObjects.UnregisterWorldObject(id);
                dismounted.Remove(id);
            }
            else
            {
                left.PlayerControlledObject.Update(null);
            }
        }
    }

    void IUpdatecontrollerSubscriberFixedUpdate.UpdateControllerFixedUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        foreach (var (id, left) in dismounted.ToArray())
            if (worldObjects.Contains(id))
                left.PlayerControlledObject.FixedUpdate(null);
    }

    /// <summary>
    /// Requests a seat. Returns false while another seat is requested. The player may have left the previous vehicle a moment ago, because
    /// the server handles both in this order.
    /// </summary>
    public bool AttachWorldObjectToSeat(int seatOwnerWoID, int worldObjectID, VehicleSeatBase seat)
    {
        if (Pending is AttachState)
        {
            Log.Warning($"AttachWorldObjectToSeat is already pending with id {Pending}");
            return false;
        }
        Pending = BeginAttaching(worldObjectID);
        QBGameControllerBase.OperationRequests.AttachWorldObjectToSeat(seatOwnerWoID, worldObjectID, seat);
        return true;
    }

    /// <summary>
    /// Requests a new vehicle and its driver's seat. Returns false while another seat is requested, or if the player controls too many
    /// objects.
    /// </summary>
    /// <param name="onRejected">Called if the server rejects the request.</param>
    public bool SpawnVehicleWithDriver(int worldObjectSpawnerVehicleID, int worldObjectID, VehicleSeatBase seat, Action? onRejected = null)
    {
        int count = LocalControlledWorldObjects.Count;
        if (count >= MaxLocalControlledObjects)
        {
            Log.Info($"Can't have more active Client Controlled WorldObjects. Count is {count} max is {MaxLocalControlledObjects}");
            return false;
        }
        if (Pending is AttachState)
        {
            Log.Info("SpawnVehicleWithDriver is already pending");
            return false;
        }
        Pending = BeginAttaching(worldObjectID, onRejected);
        QBGameControllerBase.OperationRequests.SpawnVehicleWithDriver(worldObjectSpawnerVehicleID, worldObjectID, seat);
        return true;
    }

    /// <summary>Makes the player leave the current vehicle. Returns false if that isn't possible now.</summary>
    public bool DetachWorldObjectFromVehicle(int worldObjectID, bool leaveBecauseOfServer)
    {
        if (Pending is DetachState)
        {
            Log.Error("EnterDetachState is already pending with detach state ");
            return false;
        }
        if (steering.Pop() is not { } vehicle)
        {
            Log.Error("Trying to detach but nothing in stack to detach");
            return false;
        }
        // If the server has removed the player from the vehicle, it may also remain without a driver.
        dismounted.TryAdd(vehicle.Id, new(vehicle));
        if (leaveBecauseOfServer)
            return true;
        Pending = new DetachState();
        QBGameControllerBase.OperationRequests.DetachWorldObjectFromVehicle(worldObjectID);
        return true;
    }

    /// <summary>Sets the seconds until an abandoned vehicle is removed. Has no effect if that was already requested.</summary>
    public void OverrideRemoveTimeForDismountedWorldObject(int woID, float seconds) =>
        dismounted.GetValueOrDefault(woID)?.SetTimeBeforeUnregister(seconds);

    /// <summary>Called when any avatar has taken a seat.</summary>
    public void OnAttachWorldObjectToSeat(int seatOwnerWoID, int worldObjectID, byte seatID)
    {
        dismounted.Remove(seatOwnerWoID);
        if (worldObjects.GetWorldObjectClient(seatOwnerWoID) is not QBVehicleBase vehicle)
        {
            Log.Error("SeatOwnerWorldObject Not found");
            return;
        }
        if (worldObjects.GetWorldObjectClient(worldObjectID) is not QBAvatar avatar)
        {
            Log.Error("worldObjectClient not found");
            return;
        }
        vehicle.Enter(avatar, seatID);
        if (avatar is not QBAvatarLocal driver)
            return;
        // The player has died since the request, or the round has ended. The avatar leaves the seat as if that happened now.
        if (!driver.IsInMode(SpawnRoleModeType.Playing))
            driver.SetMode(driver.CurrentState);
        // A weapon has made the player too small or too large since.
        else if (VehicleSeatManager.IsRefused(driver.Id, AvatarModifierEffect.DisableVehicles))
            driver.LeaveSeat();
    }

    /// <summary>Handles the response to the player's request for a seat.</summary>
    public void HandleAttachWorldObjectToSeat(bool success)
    {
        if (success)
            Pending = null;
        else
            HandleAttachFailed();
    }

    /// <summary>Handles the response to the player's request to leave.</summary>
    public void HandleDetachWorldObjectFromVehicle(bool success)
    {
        if (Pending is DetachState)
            Pending = null;
        // The server may have removed the player from the vehicle at the same time.
        if (!success)
            Log.Warning("HandleDetachWorldObjectFromVehicle failed");
    }

    /// <summary>Leaves the avatar where it is and reports its position again.</summary>
    void HandleAttachFailed()
    {
        switch (Pending)
        {
            case null:
                Log.Error("trying to leave attachState, but no attach state created");
                return;
            case DetachState:
                Log.Warning("AttachState is detachState");
                return;
            case AttachState { TransformDataWasSuspended: true } attaching
                when QBGameControllerBase.Game.TransformNetworkManager is var network && network.GetNetworkObject(attaching.WoID) is null
                    && worldObjects.GetWorldObjectClient(attaching.WoID) is { } avatar:
                network.AddReporter(attaching.WoID, new(avatar));
                break;
        }
        (Pending as AttachState)?.OnRejected?.Invoke();
        Pending = null;
    }

    /// <summary>Stops reporting the avatar's position, because the vehicle's position replaces it.</summary>
    static AttachState BeginAttaching(int worldObjectID, Action? onRejected = null)
    {
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        var reporter = network.GetNetworkObject(worldObjectID) as QBNetworkReporter;
        if (reporter is not null)
        {
            // The server only gives seats to avatars that are near.
            reporter.ReportNow();
            network.RemoveNetworkObject(worldObjectID);
        }
        return new(worldObjectID, reporter is not null, onRejected);
    }

    interface IAttachInterface;

    sealed record AttachState(int WoID, bool TransformDataWasSuspended, Action? OnRejected) : IAttachInterface;

    sealed record DetachState : IAttachInterface;

    /// <summary>An abandoned vehicle, which continues to move for a while.</summary>
    sealed class DismountedPlayerControlledObject(ILocalObject playerControlledObject)
    {
        float removalTime = Time.Now + TimeBeforeUnregister;

        public ILocalObject PlayerControlledObject { get; } = playerControlledObject;

        public bool ReadyToUnRegister => Time.Now > removalTime;

        public void SetTimeBeforeUnregister(float seconds) => removalTime = Time.Now + seconds;
    }
}
