namespace Pavuro.Cubes;

/// <summary>The sphere of a thing that stands still, or that says itself when it has moved. Its owner is called back.</summary>
public class CullingSubscriberBase : ICullingSubscriber
{
    Action<SphereChange>? callback;

    public CullingSubscriberBase() => CullingApiWrapper.Subscribe(this);

    public CullingSubscriberBase(Action<SphereChange> callback) : this() => this.callback = callback;

    public CullingSubscriberBase(float radius, Vector3 position, Action<SphereChange> callback) : this(callback) => Setup(radius, position);

    public int CullingIndex { get; set; } = -1;

    /// <summary>How far it is seen. Whoever grows out of his band where he stands may be in sight with that.</summary>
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

    /// <param name="distanceBandIndex">Otherwise it follows from the radius.</param>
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
    /// <summary>The sphere's place, which changes when others leave; -1 for none.</summary>
    int CullingIndex { get; set; }

    void OnStateChanged(SphereChange change);
}
