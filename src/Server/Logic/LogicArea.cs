using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Runs the world's logic, and lets all clients compute the same frame. So a joiner finds everything in the state in which it is for the
/// others, and nobody can claim to have set off what he hasn't.
/// </summary>
sealed class LogicArea : Area
{
    // After a long pause it catches up over several turns, for others want something, too.
    const int MostFramesOfTurn = 20;

    readonly LogicObjectManager logic;
    int nextFrame;

    public LogicArea(Room room) : base(room)
    {
        logic = new(0, (failure, message) => room.Server.Log($"{message}. {failure.Message}"));
        logic.Switched += OnSwitched;
        World.StartLogic(logic);
        nextFrame = room.Time + LogicObjectManager.FrameMilliseconds;
    }

    public override void Register(OperationTable operations)
    {
        operations.On<ResetLogicChunk>(Right.Build, (_, chunk) =>
        {
            logic.ResetChunk(Find(chunk.Object).Id);
            Room.ToAll(new LogicChunkReset(chunk.Object));
        });
    }

    /// <summary>Whoever comes into an empty world begins with a full second: nobody has seen the last frames of it.</summary>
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
        for (int left = MostFramesOfTurn; left > 0 && Room.Time - nextFrame >= 0; left--, nextFrame += LogicObjectManager.FrameMilliseconds)
            logic.Update();
        Room.ToAll(new LogicFastForwardImmediate(logic.TimeStamp));
    }

    public override void OnRoundStarting() => logic.Reset();

    // All who are there blow it up by themselves; whoever comes later has to find the hole.
    void OnSwitched(QBWorldObject worldObject)
    {
        if (worldObject.WorldObjectType == WorldObjectType.Explosives && worldObject.InputState)
            Room.Get<CubeArea>().Remember(new ExplosionEvent(RuntimeEventType.Bazooka, Pose.Of(worldObject, World).Position));
    }

    /// <summary>Tells somebody how things stand who has thought otherwise.</summary>
    public void Remind(Player player, WorldObjectNode worldObject, bool isFiring) =>
        player.Send(new FiringStateChanged(logic.TimeStamp, worldObject.Id, isFiring));

    /// <summary>Somebody has brought a thing to its place.</summary>
    public void Deliver(WorldObjectNode place, int carrier)
    {
        ((DeliveryLogic)place.InputSignalReceiver!).Deliver();
        Room.ToAll(new CollectTheItemDroppedOff(logic.TimeStamp, [carrier, place.Id]));
    }

    /// <summary>Tells everybody, from this moment of the logic on.</summary>
    public void SetFiring(WorldObjectNode worldObject, bool isFiring)
    {
        ((PlayerInputLogic)worldObject.InputSignalReceiver!).SetFiring(isFiring);
        Room.ToAll(new FiringStateChanged(logic.TimeStamp, worldObject.Id, isFiring));
    }
}
