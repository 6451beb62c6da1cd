using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// All objects that move by themselves, and their clock. All positions depend only on the clock, so clients see the same without sending
/// them.
/// </summary>
public sealed class MoveableController : IUpdatecontrollerSubscriberFixedUpdate
{
    readonly List<QBMovable> moveControllers = [];
    readonly MoverClock clock = new();

    /// <summary>Movers that have failed to move. Each is only logged once.</summary>
    readonly HashSet<QBMovable> broken = [];

    public MoveableController()
    {
        clock.Step(QBNetworkGame.ServerTimeInMilliSeconds);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_20);
    }

    /// <summary>Server time in seconds at the last fixed step.</summary>
    public double Time => clock.Now;

    /// <summary>The time that is visible in this frame.</summary>
    public double TimeShown => clock.Shown;

    static Dictionary<int, IMover> Carrying => QBGameControllerBase.Game.Movers.ByCubeModel;

    /// <param name="isInventoryObject">Whether it is only shown and can't carry players.</param>
    public void AddMovable(QBMovable mover, bool isInventoryObject)
    {
        moveControllers.Add(mover);
        if (isInventoryObject)
            return;
        if (mover.CubeModel is { } cubeModel)
            Carrying[cubeModel.Id] = mover;
        else
            Log.Error($"[MoveableController] trying add movable {mover.Id} without a cube model");
    }

    public void RemoveMovable(QBMovable mover)
    {
        moveControllers.Remove(mover);
        broken.Remove(mover);
        foreach (var (id, carrier) in Carrying)
            if (ReferenceEquals(carrier, mover))
                Carrying.Remove(id);
    }

    public QBMovable? Find(int worldObjectId) => moveControllers.Find(mover => mover.Id == worldObjectId);

    public void UpdateControllerFixedUpdate()
    {
        clock.Step(QBNetworkGame.ServerTimeInMilliSeconds);
        foreach (var mover in moveControllers)
            mover.FollowParent(this);
        foreach (var mover in moveControllers)
            Move(mover);
    }

    /// <summary>A failing mover must not stop the others.</summary>
    void Move(QBMovable mover)
    {
        try
        {
            mover.Move(clock.Now);
        }
        catch (Exception exception)
        {
            if (broken.Add(mover))
                Log.Error($"Moving {mover} failed: {exception}");
        }
    }
}

/// <summary>A position on a mover that moves with it.</summary>
/// <param name="Place">In the space of the mover's cube model.</param>
public sealed record MovingAnchor(QBMovable Mover, Vector3 Place) : IMovingAnchor
{
    public Vector3? Position => Mover.SeenAt(Place);

    public object Carrier => Mover;
}
