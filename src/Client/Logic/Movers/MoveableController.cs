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

    public MoveableController()
    {
        clock.Step(QBNetworkGame.ServerTimeInMilliSeconds);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_20);
    }

    /// <summary>From a cube model's id to the mover that carries it.</summary>
    public Dictionary<int, IMover> CubeModelMovableMap { get; } = [];

    /// <summary>Seconds of the server's time, at the last fixed step.</summary>
    public double Time => clock.Now;

    /// <summary>The moment at which this frame shows everything.</summary>
    public double TimeShown => clock.Shown;

    /// <param name="isInventoryObject">It is only shown, and carries nobody.</param>
    public void AddMovable(QBMovable mover, bool isInventoryObject)
    {
        moveControllers.Add(mover);
        if (isInventoryObject)
            return;
        if (mover.CubeModel is { } cubeModel)
            CubeModelMovableMap[cubeModel.Id] = mover;
        else
            Log.Error($"[MoveableController] trying add movable {mover.Id} without a cube model");
    }

    public void RemoveMovable(QBMovable mover)
    {
        moveControllers.Remove(mover);
        foreach (var (id, carrier) in CubeModelMovableMap)
            if (ReferenceEquals(carrier, mover))
                CubeModelMovableMap.Remove(id);
    }

    public QBMovable? Find(int worldObjectId) => moveControllers.Find(mover => mover.Id == worldObjectId);

    /// <summary>
    /// The mover on which somebody stood at a moment of the server's time; null for solid ground. Who jumps stays with what he
    /// has <paramref name="ridden"/> so far.
    /// </summary>
    public Ride? FindRide(Vector3 feet, int serverMilliseconds, QBMovable? ridden)
    {
        if (CubeModelMovableMap.Count == 0)
            return null;
        // What players see, and tell, is the step before.
        double time = MoverClock.ToSeconds(serverMilliseconds) - Engine.Time.FixedDelta;
        foreach (var mover in moveControllers)
            if (mover.FindRide(feet, time, isRidden: mover == ridden) is { } ride)
                return ride;
        return null;
    }

    public void UpdateControllerFixedUpdate()
    {
        clock.Step(QBNetworkGame.ServerTimeInMilliSeconds);
        foreach (var mover in moveControllers)
            mover.FollowParent(this);
        foreach (var mover in moveControllers)
            if (mover.IsRoot)
                mover.Move(clock.Now);
    }
}

/// <summary>Something that moves by itself and carries who stands on it.</summary>
public interface IMover
{
    /// <summary>The way of a point that rides on it, in metres, from the last fixed step to this one.</summary>
    Vector3 GetVel(Vector3 point);
}

/// <summary>A place on a mover, wherever that goes.</summary>
/// <param name="Place">In the space of the mover's cube model.</param>
public sealed record Ride(QBMovable Mover, Vector3 Place) : IRide
{
    public Vector3 Position => Mover.SeenAt(Place);
}
