using Pavuro.Client.Physics;

namespace Pavuro.Spare;

/// <summary>Something without extent, where another scene object or its own is.</summary>
public sealed class ClosestPointPoint : ClosestPointBase
{
    /// <summary>None for its own.</summary>
    public SceneObject? Place { get; set; }

    public void Init(Transform transform) => Place = transform.Object;

    public Vector3 GetClosestPoint() => (Place.OrNone() ?? Object).Transform.Position;

    public override Vector3 GetClosestPoint(Vector3 from) => GetClosestPoint();
}
