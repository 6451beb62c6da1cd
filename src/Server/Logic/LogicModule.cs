using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Runs the world's logic in the same frames as all clients. Joining clients get the same state as the others, and no client can claim to
/// have triggered something that it hasn't.
/// </summary>
sealed class LogicModule : RoomModule
{
    // After a long pause, the logic catches up over several ticks, so that other work isn't delayed.
    const int MaxFramesPerTick = 20;

    readonly LogicObjectManager logic;

    /// <summary>Objects that players have triggered since the last frame.</summary>
    readonly HashSet<WorldObjectNode> triggered = [];

    /// <summary>
    /// Those that are already released again. They stay on for one frame, or the logic would miss players who cross a trigger quickly or
    /// whose messages arrive together.
    /// </summary>
    readonly HashSet<WorldObjectNode> released = [];

    int nextFrame;

    public LogicModule(Room room) : base(room)
    {
        logic = new(0, (failure, message) => room.Server.Log($"{message}. {failure.Message}"));
        logic.Switched += OnSwitched;
        // Otherwise, random boxes would make the same choices each time the world opens.
        foreach (var box in World.Objects.Where(static part => part.WorldObjectType == WorldObjectType.RandomBox))
            box.RunTimeData[LiveValue.Chance] = RandomGenerator.Begin(Random.Shared.Next());
        World.StartLogic(logic);
        nextFrame = room.Time + LogicObjectManager.FrameMilliseconds;
    }

    public override void Register(OperationTable operations)
    {
        operations.On<ResetLogicChunk>(Permission.Build, (_, chunk) =>
        {
            logic.ResetChunk(Find(chunk.Object).Id);
            Room.Broadcast(new LogicChunkReset(chunk.Object));
        });
    }

    /// <summary>
    /// The first player in an empty world starts at a full second, because no client has seen the frames since the last one.
    /// </summary>
    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        if (!Room.Players.Any(static player => player.IsPresent))
            logic.FinishSecond();
        setup.LogicTime = logic.TimeStamp;
    }

    public override void Update()
    {
        if (Room.Time - nextFrame < 0)
            return;
        for (int left = MaxFramesPerTick; left > 0 && Room.Time - nextFrame >= 0; left--, nextFrame += LogicObjectManager.FrameMilliseconds)
            logic.Update();
        Room.Broadcast(new LogicFastForwardImmediate(logic.TimeStamp));
        Release();
    }

    public override void OnRoundStarting()
    {
        logic.Reset();
        Release();
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        triggered.Remove(worldObject);
        released.Remove(worldObject);
    }

    // Clients that are present compute the explosion themselves. Clients that join later need the crater.
    void OnSwitched(QBWorldObject worldObject)
    {
        if (worldObject.WorldObjectType == WorldObjectType.Explosives && worldObject.InputState)
            Room.Get<CubeModule>().Remember(new ExplosionEvent(RuntimeEventType.Bazooka, Pose.Of(worldObject, World).Position));
    }

    /// <summary>Sends the current state of an object to a player whose client shows another one.</summary>
    public void ResendState(Player player, WorldObjectNode worldObject, bool isFiring) =>
        player.Send(new FiringStateChanged(logic.TimeStamp, worldObject.Id, isFiring));

    /// <summary>Called when a player has delivered an object to its target.</summary>
    public void Deliver(WorldObjectNode place, int carrier)
    {
        ((DeliveryLogic)place.InputSignalReceiver!).Deliver();
        Room.Broadcast(new CollectTheItemDroppedOff(logic.TimeStamp, [carrier, place.Id]));
    }

    /// <summary>Switches an object and notifies everybody. It takes effect in the next frame of the logic.</summary>
    public void SetFiring(WorldObjectNode worldObject, bool isFiring)
    {
        if (isFiring)
        {
            triggered.Add(worldObject);
            released.Remove(worldObject);
        }
        else if (triggered.Contains(worldObject))
        {
            released.Add(worldObject);
            return;
        }
        Switch(worldObject, isFiring);
    }

    void Release()
    {
        triggered.Clear();
        foreach (var worldObject in released)
            Switch(worldObject, isFiring: false);
        released.Clear();
    }

    void Switch(WorldObjectNode worldObject, bool isFiring)
    {
        ((PlayerInputLogic)worldObject.InputSignalReceiver!).SetFiring(isFiring);
        Room.Broadcast(new FiringStateChanged(logic.TimeStamp, worldObject.Id, isFiring));
    }
}
