using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The vehicles of the player at this machine. It asks the server for seats, one at a time. What he has left goes on without him for a
/// while.
/// </summary>
[OnlyInSessions("game.Find<PlayerVehicles>()")]
public sealed class PlayerVehicles : IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate
{
    /// <summary>As many things can the player move at once, with those that he has left.</summary>
    const int MaxLocalControlledObjects = 4;

    /// <summary>Seconds for which a vehicle stays that was left.</summary>
    const float TimeBeforeUnregister = 30;

    readonly QBWorldObjectClientManagerNetwork worldObjects;
    readonly QBLocalObjectController steering;
    readonly Dictionary<int, DismountedPlayerControlledObject> dismounted = [];

    /// <param name="steering">Leads what he drives.</param>
    public PlayerVehicles(QBWorldObjectClientManagerNetwork worldObjects, QBLocalObjectController steering)
    {
        (this.worldObjects, this.steering) = (worldObjects, steering);
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
    }

    /// <summary>Everything that this client moves by its player's will.</summary>
    public HashSet<int> LocalControlledWorldObjects => [.. dismounted.Keys, .. steering.SteeredIds];

    /// <summary>What the server has been asked for.</summary>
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
        bool isRoundOver = QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;
        // Out of the vehicle that one of them runs into its driver may get out.
        foreach (var (id, left) in dismounted.ToArray())
        {
            if (!worldObjects.Contains(id))
            {
                dismounted.Remove(id);
            }
            else if (isRoundOver || left.ReadyToUnRegister)
            {
                // Where it still rolls to the server no longer wants to know.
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

    /// <summary>Asks for a seat. False while another answer is awaited.</summary>
    public bool AttachWorldObjectToSeat(int seatOwnerWoID, int worldObjectID, VehicleSeatBase seat)
    {
        if (Pending is not null)
        {
            Log.Warning($"AttachWorldObjectToSeat is already pending with id {Pending}");
            return false;
        }
        Pending = BeginAttaching(worldObjectID);
        QBGameControllerBase.OperationRequests.AttachWorldObjectToSeat(seatOwnerWoID, worldObjectID, seat);
        return true;
    }

    /// <summary>
    /// Asks for a new vehicle, and to sit in it. False while another answer is awaited, and for somebody who has enough of them.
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
        if (Pending is not null)
        {
            Log.Info("SpawnVehicleWithDriver is already pending");
            return false;
        }
        Pending = BeginAttaching(worldObjectID, onRejected);
        QBGameControllerBase.OperationRequests.SpawnVehicleWithDriver(worldObjectSpawnerVehicleID, worldObjectID, seat);
        return true;
    }

    /// <summary>The player gets out of what he drives. False when he can't now.</summary>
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
        // Out of which the server has put him may stay without him, too.
        dismounted.TryAdd(vehicle.Id, new(vehicle));
        if (leaveBecauseOfServer)
            return true;
        Pending = new DetachState();
        QBGameControllerBase.OperationRequests.DetachWorldObjectFromVehicle(worldObjectID);
        return true;
    }

    /// <summary>A vehicle that was left goes in so many seconds.</summary>
    public void OverrideRemoveTimeForDismountedWorldObject(int woID, float seconds)
    {
        if (dismounted.TryGetValue(woID, out var left))
            left.SetTimeBeforeUnregister(seconds);
        else
            Log.Error("Dismounted object not found");
    }

    /// <summary>Somebody has sat down.</summary>
    public void OnAttachWorldObjectToSeat(int seatOwnerWoID, int worldObjectID, byte seatID)
    {
        dismounted.Remove(seatOwnerWoID);
        if (worldObjects.GetWorldObjectClient(seatOwnerWoID) is not QBVehicleBase vehicle)
            Log.Error("SeatOwnerWorldObject Not found");
        else if (worldObjects.GetWorldObjectClient(worldObjectID) is not QBAvatar avatar)
            Log.Error("worldObjectClient not found");
        else
            vehicle.Enter(avatar, seatID);
    }

    /// <summary>The answer to the player's wish to sit down.</summary>
    public void HandleAttachWorldObjectToSeat(bool success)
    {
        if (success)
            Pending = null;
        else
            HandleAttachFailed();
    }

    /// <summary>The answer to the player's wish to get out.</summary>
    public void HandleDetachWorldObjectFromVehicle(bool success)
    {
        Pending = null;
        if (!success)
            Log.Error("HandleDetachWorldObjectFromVehicle failed");
    }

    /// <summary>The avatar stays where it is, and tells so again.</summary>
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

    /// <summary>Who takes a seat doesn't tell where he is: the vehicle does.</summary>
    static AttachState BeginAttaching(int worldObjectID, Action? onRejected = null)
    {
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        var reporter = network.GetNetworkObject(worldObjectID) as QBNetworkReporter;
        if (reporter is not null)
        {
            // The server gives seats to those who are near.
            reporter.ReportNow();
            network.RemoveNetworkObject(worldObjectID);
        }
        return new(worldObjectID, reporter is not null, onRejected);
    }

    interface IAttachInterface;

    sealed record AttachState(int WoID, bool TransformDataWasSuspended, Action? OnRejected) : IAttachInterface;

    sealed record DetachState : IAttachInterface;

    /// <summary>A vehicle that the player has left. It goes on without him for a while.</summary>
    sealed class DismountedPlayerControlledObject(ILocalObject playerControlledObject)
    {
        float goesAt = Time.Now + TimeBeforeUnregister;

        public ILocalObject PlayerControlledObject { get; } = playerControlledObject;

        public bool ReadyToUnRegister => Time.Now > goesAt;

        public void SetTimeBeforeUnregister(float seconds) => goesAt = Time.Now + seconds;
    }
}
