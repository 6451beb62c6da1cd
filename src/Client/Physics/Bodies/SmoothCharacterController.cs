using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Gives a visible object its own physical body. The body moves in fixed steps next to it, and the visible object follows smoothly at any
/// frame rate.
/// </summary>
public sealed class SmoothCharacterController : Component
{
    SmoothPhysicsMovement smoothPhysicsMovement = null!;

    /// <summary>The frame of the last fixed step.</summary>
    int steppedIn;

    /// <summary>The body. Its owner still has to set the size.</summary>
    public QbCharacterController Controller { get; private set; } = null!;

    /// <param name="worldObjectRoot">The visible scene object. The body is created next to it.</param>
    /// <param name="worldObjectOwner">Receives the visible pose.</param>
    public void Init(SceneObject worldObjectRoot, CullingSubscriberBase? cullingSubscriberBase, QBWorldObjectClient? worldObjectOwner)
    {
        var body = SceneObject.Create(worldObjectRoot.Name + " physics controller", worldObjectRoot.Parent);
        body.Transform.SetPose(worldObjectRoot.Transform.Position, worldObjectRoot.Transform.Rotation);
        Controller = body.Add(new QBCharacterController3D());
        smoothPhysicsMovement = Object.Add(new SmoothPhysicsMovement());
        smoothPhysicsMovement.Init(body.Transform, cullingSubscriberBase, worldObjectOwner);
    }

    /// <summary>Call this every frame.</summary>
    public void SmoothMove() => smoothPhysicsMovement.SmoothMove();

    /// <summary>
    /// Call this in every fixed step before the body moves. Trigger volumes detect the visible object after each step. If it only moved once
    /// a frame, fast players on slow computers would pass through volumes without touching them.
    /// </summary>
    public void FollowStep()
    {
        if (steppedIn == Time.Frame)
            SmoothMove();
        steppedIn = Time.Frame;
    }

    /// <summary>Call this after the visible object was moved somewhere else. The body follows immediately.</summary>
    public void Reset()
    {
        Controller.Velocity = Vector3.Zero;
        smoothPhysicsMovement.Reset();
    }

    /// <summary>Creates a body of the same size for an avatar that takes a seat.</summary>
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
        Controller.OrNull()?.Object.Destroy();
        smoothPhysicsMovement.OrNull()?.Destroy();
    }
}
