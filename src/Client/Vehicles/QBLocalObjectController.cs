using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// What the player steers: at the bottom of a stack his avatar, above it the vehicles that he drives. Vehicles that he has left go on
/// without him for a while. It also asks the server for seats, one at a time.
/// </summary>
public sealed class QBLocalObjectController : IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate
{
    /// <summary>As many things can the player move at once, with those that he has left.</summary>
    const int MaxLocalControlledObjects = 4;

    /// <summary>Seconds for which a vehicle stays that was left.</summary>
    const float TimeBeforeUnregister = 30;

    readonly QBWorldObjectClientManagerNetwork worldObjects;
    readonly IInputToPlayerMovement movementMap;

    /// <summary>The first place is the avatar's.</summary>
    readonly List<ILocalObject> localControlledStack = [new AvatarLocalObjectPlaceHolder()];

    readonly Dictionary<int, DismountedPlayerControlledObject> dismounted = [];

    readonly List<ILocalObject> pass = [];
    InputToInGameAction interactionInput = new();
    IAttachInterface? pending;

    public QBLocalObjectController(QBWorldObjectClientManagerNetwork worldObjects)
    {
        this.worldObjects = worldObjects;
        bool hasStick = TemplatePool.Instance.OrNone()?.FindTemplate(typeof(QBAvatarLocal)).OrNone()?.Get<AvatarLocal>() is { HasStick: true };
        movementMap = QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? new InputToPlayerMovementAvatarEdit()
            : hasStick ? new InputToPlayerMovementAndroid() : new InputToPlayerMovement();
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_10);
    }

    /// <summary>The player waits for a seat.</summary>
    public bool IsEnteringVehicle => pending is AttachState;

    /// <summary>Everything that this client moves by its player's will.</summary>
    public HashSet<int> LocalControlledWorldObjects => [.. dismounted.Keys, .. localControlledStack.Select(controlled => controlled.Id)];

    /// <summary>What the player steers himself.</summary>
    public QBWorldObjectClient? CurrentWorldObject => worldObjects.GetWorldObjectClient(localControlledStack[^1].Id);

    public void SetAvatarLocalObject(ILocalObject avatar) => localControlledStack[0] = avatar;

    public void RemoveAvatarLocalObject() => localControlledStack[0] = new AvatarLocalObjectPlaceHolder();

    /// <summary>The player drives this from now on.</summary>
    public void Push(ILocalObject vehicle) => localControlledStack.Add(vehicle);

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        movementMap.HandleInputState(fromFrameUpdate: true);
        interactionInput.HandleInputState();
        // Who comes or goes meanwhile counts from the next frame on.
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            interactionInput = controlled.Update(interactionInput) ?? interactionInput;
        UpdateDismounted();
    }

    void IUpdatecontrollerSubscriberFixedUpdate.UpdateControllerFixedUpdate()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        movementMap.HandleInputState(fromFrameUpdate: false);
        pass.Clear();
        pass.AddRange(localControlledStack);
        foreach (var controlled in pass)
            controlled.FixedUpdate(movementMap);
        foreach (var (id, left) in dismounted)
            if (worldObjects.Contains(id))
                left.PlayerControlledObject.FixedUpdate(null);
    }

    /// <summary>Asks for a seat. False while another answer is awaited.</summary>
    public bool AttachWorldObjectToSeat(int seatOwnerWoID, int worldObjectID, VehicleSeatBase seat)
    {
        if (pending is not null)
        {
            Log.Warning($"AttachWorldObjectToSeat is already pending with id {pending}");
            return false;
        }
        pending = BeginAttaching(worldObjectID);
        QBGameControllerBase.OperationRequests.AttachWorldObjectToSeat(seatOwnerWoID, worldObjectID, seat);
        return true;
    }

    /// <summary>Asks for a new vehicle, and to sit in it. False while another answer is awaited, and for somebody who has enough of them.</summary>
    public bool SpawnVehicleWithDriver(int worldObjectSpawnerVehicleID, int worldObjectID, VehicleSeatBase seat)
    {
        int count = LocalControlledWorldObjects.Count;
        if (count >= MaxLocalControlledObjects)
        {
            Log.Info($"Can't have more active Client Controlled WorldObjects. Count is {count} max is {MaxLocalControlledObjects}");
            return false;
        }
        if (pending is not null)
        {
            Log.Info("SpawnVehicleWithDriver is already pending");
            return false;
        }
        pending = BeginAttaching(worldObjectID);
        QBGameControllerBase.OperationRequests.SpawnVehicleWithDriver(worldObjectSpawnerVehicleID, worldObjectID, seat);
        return true;
    }

    /// <summary>The player gets out of what he drives. False when he can't now.</summary>
    public bool DetachWorldObjectFromVehicle(int worldObjectID, out int vehicleID, bool leaveBecauseOfServer)
    {
        vehicleID = -1;
        if (pending is DetachState)
        {
            Log.Error("EnterDetachState is already pending with detach state ");
            return false;
        }
        if (localControlledStack is not [_, .., var vehicle])
        {
            Log.Error("Trying to detach but nothing in stack to detach");
            return false;
        }
        localControlledStack.RemoveAt(localControlledStack.Count - 1);
        vehicleID = vehicle.Id;
        if (leaveBecauseOfServer)
            return true;
        dismounted.TryAdd(vehicleID, new(vehicle));
        pending = new DetachState();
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
    public void OnAttachWorldObjectToSeat(int instigatorActorNr, int seatOwnerWoID, int worldObjectID, byte seatID)
    {
        dismounted.Remove(seatOwnerWoID);
        worldObjects.OnAttachWorldObjectToSeat(instigatorActorNr, seatOwnerWoID, worldObjectID, seatID);
    }

    /// <summary>The answer to the player's wish to sit down.</summary>
    public void HandleAttachWorldObjectToSeat(bool success)
    {
        if (success)
            pending = null;
        else
            HandleAttachFailed();
    }

    /// <summary>The answer to the player's wish to get out.</summary>
    public void HandleDetachWorldObjectFromVehicle(bool success)
    {
        pending = null;
        if (!success)
            Log.Error("HandleDetachWorldObjectFromVehicle failed");
    }

    /// <summary>The avatar stays where it is, and tells so again.</summary>
    bool HandleAttachFailed()
    {
        switch (pending)
        {
            case null:
                Log.Error("trying to leave attachState, but no attach state created");
                return false;
            case DetachState:
                Log.Warning("AttachState is detachState");
                return false;
            case AttachState { TransformDataWasSuspended: true } attaching
                when QBGameControllerBase.Game.TransformNetworkManager is var network && network.GetNetworkObject(attaching.WoID) is null
                    && worldObjects.GetWorldObjectClient(attaching.WoID) is { } avatar:
                network.AddReporter(attaching.WoID, new(avatar));
                break;
        }
        pending = null;
        return true;
    }

    /// <summary>Who takes a seat doesn't tell where he is: the vehicle does.</summary>
    static AttachState BeginAttaching(int worldObjectID)
    {
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        var reporter = network.GetNetworkObject(worldObjectID) as QBNetworkReporter;
        if (reporter is not null)
        {
            // The server gives seats to those who are near.
            reporter.ReportNow();
            network.RemoveNetworkObject(worldObjectID);
        }
        return new(worldObjectID, reporter is not null);
    }

    void UpdateDismounted()
    {
        if (dismounted.Count == 0)
            return;
        bool isRoundOver = QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;
        foreach (var (id, left) in dismounted)
        {
            if (!worldObjects.Contains(id))
            {
                dismounted.Remove(id);
            }
            else if (isRoundOver || left.ReadyToUnRegister)
            {
                worldObjects.UnregisterWorldObject(id);
                dismounted.Remove(id);
            }
            else
            {
                left.PlayerControlledObject.Update(null);
            }
        }
    }

    /// <summary>What the server has been asked for.</summary>
    interface IAttachInterface;

    sealed record AttachState(int WoID, bool TransformDataWasSuspended) : IAttachInterface;

    sealed record DetachState : IAttachInterface;

    /// <summary>A vehicle that the player has left. It goes on without him for a while.</summary>
    sealed class DismountedPlayerControlledObject(ILocalObject playerControlledObject)
    {
        float goesAt = Time.Now + TimeBeforeUnregister;

        public ILocalObject PlayerControlledObject { get; } = playerControlledObject;

        public bool ReadyToUnRegister => Time.Now > goesAt;

        public void SetTimeBeforeUnregister(float seconds) => goesAt = Time.Now + seconds;
    }

    /// <summary>Stands in the avatar's place while there is no active one.</summary>
    sealed class AvatarLocalObjectPlaceHolder : ILocalObject
    {
        public int Id => 0;

        public InputToInGameAction? Update(InputToInGameAction? interactionMap) => interactionMap;

        public IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap) => movementMap;
    }
}
