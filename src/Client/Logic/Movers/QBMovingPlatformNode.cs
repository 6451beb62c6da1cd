using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A point on a platform's way.</summary>
[Kind(WorldObjectType.MovingPlatformNode)]
public sealed class QBMovingPlatformNode(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    public QBMovingPlatformNode? Previous { get; set; }

    public QBMovingPlatformNode? Next { get; set; }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, Collider.OrNone()?.Bounds.Size / Transform.Scale ?? Vector3.One);

    /// <summary>Without one of its nodes a platform is none: all of it goes.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group is QBMovingPlatformGroup platform ? platform.Delete(registry, ref errorText) : base.Delete(registry, ref errorText);
}
