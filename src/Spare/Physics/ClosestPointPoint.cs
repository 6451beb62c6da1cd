using Pavuro.Client.Physics;

namespace Pavuro.Spare;

/// <summary>A point at the position of its own or another scene object.</summary>
public sealed class ClosestPointPoint : ClosestPointBase
{
    /// <summary>Null for its own object.</summary>
    public SceneObject? Place { get; set; }

    public void Init(Transform transform) => Place = transform.Object;

    public Vector3 GetClosestPoint() => (Place.OrNull() ?? Object).Transform.Position;

    public override Vector3 GetClosestPoint(Vector3 from) => GetClosestPoint();
}
