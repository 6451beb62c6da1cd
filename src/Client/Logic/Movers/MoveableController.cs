using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// What moves by itself in a world, and the clock of all that. Where each thing is follows from the clock alone, so that all clients
/// see the same without telling each other.
/// </summary>
public sealed class MoveableController : IUpdatecontrollerSubscriberFixedUpdate
{
    readonly List<QBMovable> moveControllers = [];
    readonly MoverClock clock = new();

    /// <summary>Those that have failed to move.</summary>
    readonly HashSet<QBMovable> broken = [];

    public MoveableController()
    {
        clock.Step(QBNetworkGame.ServerTimeInMilliSeconds);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_20);
    }

    /// <summary>Seconds of the server's time, at the last fixed step.</summary>
    public double Time => clock.Now;

    /// <summary>The moment at which this frame shows everything.</summary>
    public double TimeShown => clock.Shown;

    static Dictionary<int, IMover> Carrying => QBGameControllerBase.Game.Movers.ByCubeModel;

    /// <param name="isInventoryObject">It is only shown, and carries nobody.</param>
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

    /// <summary>One that can't stops no other.</summary>
    void Move(QBMovable mover)
    {
        try
        {
            mover.Move(clock.Now);
        }
        catch (Exception exception)
        {
            if (broken.Add(mover))
                Log.Error($"{mover} doesn't move: {exception}");
        }
    }
}

/// <summary>A place on a mover, wherever that goes.</summary>
/// <param name="Place">In the space of the mover's cube model.</param>
public sealed record Ride(QBMovable Mover, Vector3 Place) : IRide
{
    public Vector3 Position => Mover.SeenAt(Place);
}
