namespace Pavuro.Cubes;

/// <summary>
/// The bounding sphere of an object that doesn't move, or that updates its position itself. Calls back when the visibility changes.
/// </summary>
public class CullingSubscriberBase : ICullingSubscriber
{
    Action<SphereChange>? callback;

    public CullingSubscriberBase() => CullingApiWrapper.Subscribe(this);

    public CullingSubscriberBase(Action<SphereChange> callback) : this() => this.callback = callback;

    public CullingSubscriberBase(float radius, Vector3 position, Action<SphereChange> callback) : this(callback) => Setup(radius, position);

    public int CullingIndex { get; set; } = -1;

    /// <summary>The maximum distance band. An object that grows into another band may become visible without moving.</summary>
    public int DistanceBandIndex
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            CullingApiWrapper.TellAgain(this);
        }
    }

    public Vector3 Position
    {
        get => CullingApiWrapper.SphereOf(this).Center;
        set => CullingApiWrapper.SphereOf(this).Center = value;
    }

    public float Radius
    {
        get => CullingApiWrapper.SphereOf(this).Radius;
        set => CullingApiWrapper.SphereOf(this).Radius = value;
    }

    /// <param name="distanceBandIndex">By default, depends on the radius.</param>
    public void Setup(float radius, Vector3 position, int? distanceBandIndex = null)
    {
        (Position, Radius) = (position, radius);
        DistanceBandIndex = distanceBandIndex ?? CullingApiWrapper.GetDistanceBand(radius);
    }

    public virtual void OnStateChanged(SphereChange change) => callback?.Invoke(change);

    public void Destroy()
    {
        CullingApiWrapper.UnSubscribe(this);
        callback = null;
    }
}

/// <summary>Owns a sphere in <see cref="CullingApiWrapper"/>.</summary>
public interface ICullingSubscriber
{
    /// <summary>The sphere's index, which can change when other subscribers leave; -1 for none.</summary>
    int CullingIndex { get; set; }

    void OnStateChanged(SphereChange change);
}
