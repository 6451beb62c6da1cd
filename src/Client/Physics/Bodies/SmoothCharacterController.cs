using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Gives something visible a body of its own: the body moves in fixed steps beside it, and what is seen follows smoothly at any frame
/// rate.
/// </summary>
public sealed class SmoothCharacterController : Component
{
    SmoothPhysicsMovement smoothPhysicsMovement = null!;

    /// <summary>The body; its owner still has to give it a size.</summary>
    public QbCharacterController Controller { get; private set; } = null!;

    /// <param name="worldObjectRoot">The visible scene object, beside which the body is put.</param>
    /// <param name="worldObjectOwner">Is told where it is seen.</param>
    public void Init(SceneObject worldObjectRoot, CullingSubscriberBase? cullingSubscriberBase, QBWorldObjectClient? worldObjectOwner)
    {
        var body = SceneObject.Create(worldObjectRoot.Name + " physics controller", worldObjectRoot.Parent);
        body.Transform.SetPose(worldObjectRoot.Transform.Position, worldObjectRoot.Transform.Rotation);
        Controller = body.Add(new QBCharacterController3D());
        smoothPhysicsMovement = Object.Add(new SmoothPhysicsMovement());
        smoothPhysicsMovement.Init(body.Transform, cullingSubscriberBase, worldObjectOwner);
    }

    /// <summary>In every frame.</summary>
    public void SmoothMove() => smoothPhysicsMovement.SmoothMove();

    /// <summary>The visible object was put somewhere else: the body follows at once.</summary>
    public void Reset()
    {
        Controller.Velocity = Vector3.Zero;
        smoothPhysicsMovement.Reset();
    }

    /// <summary>A body of the same size for somebody who takes a seat.</summary>
    public SmoothCharacterController Clone(
        SceneObject targetSceneObject, Transform seat, CullingSubscriberBase? cullingSubscriberBase, QBWorldObjectClient? worldObjectOwner)
    {
        var copy = targetSceneObject.Add(new SmoothCharacterController());
        copy.Init(targetSceneObject, cullingSubscriberBase, worldObjectOwner);
        copy.Controller.Init(Controller.Radius, Controller.Height, seat.LocalPosition);
        return copy;
    }

    protected override void OnDestroy()
    {
        Controller.OrNone()?.Object.Destroy();
        smoothPhysicsMovement.OrNone()?.Destroy();
    }
}
