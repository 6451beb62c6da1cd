using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;

namespace Pavuro.Client.Npcs;

/// <summary>
/// Moves an oculus. On patrol, its position depends on the server's clock, so it is the same on every client. During an attack it
/// accelerates and turns slowly, so players can dodge it. Hits push it.
/// </summary>
public sealed class AdvancedGhostMotor : QBRigidBody
{
    /// <summary>Seconds by which it lags behind the point that it follows on patrol.</summary>
    public const float Delay = 0.3f;

    const float GhostWeight = 0.7f, TurnShare = 0.04f, SpeedSmoothing = 5, MinMove = 0.01f, Steep = 0.5f, LookShare = 0.1f;

    Transform physics = null!;
    SmoothPhysicsMovement smooth = null!;
    QBInteractableBase interactable = null!;
    Vector3 velocity, seenAt;
    float baseHeight;

    public override bool Grounded => physics.Position.Y <= baseHeight;

    public override Vector3 Velocity => velocity;

    public override bool IsMovementLocked { get; set; }

    public override void SuspendImpactDamage()
    {
    }

    /// <param name="behavior">The visible scene object.</param>
    public void Init(SceneObject behavior, QBInteractableBase interactable)
    {
        (this.interactable, Weight, baseHeight) = (interactable, GhostWeight, behavior.Transform.Position.Y);
        physics = SceneObject.Create(behavior.Name + " physics", behavior.Parent).Transform;
        physics.SetPose(behavior.Transform.Position, behavior.Transform.Rotation);
        smooth = behavior.Add(new SmoothPhysicsMovement());
        smooth.Init(physics, null, null);
    }

    /// <summary>Call this after moving the oculus somewhere else.</summary>
    public override void Reset()
    {
        base.Reset();
        velocity = Vector3.Zero;
        smooth.Reset();
    }

    public void FrameUpdate() => smooth.SmoothMove();

    /// <summary>Runs one fixed step.</summary>
    /// <param name="goal">On patrol, the target position after the delay.</param>
    public void Move(Vector3 goal, float speed, bool charges)
    {
        float seconds = Time.FixedDelta;
        velocity = GetImpulse(velocity, interactable);
        if (charges)
        {
            var wanted = Vectors.ClampLength((goal - physics.Position) / seconds, speed);
            float pace = Numbers.Lerp(velocity.Length(), wanted.Length(), SpeedSmoothing * seconds);
            velocity += (Vectors.Normalize(wanted) * pace - velocity) * TurnShare;
            physics.Position += velocity * seconds;
        }
        else
        {
            physics.Position = Vectors.Spring(physics.Position, goal, ref velocity, Delay, seconds, speed);
        }
        Turn();
    }

    /// <summary>Turns in the direction of movement, unless that is steep.</summary>
    void Turn()
    {
        var moved = physics.LocalPosition - seenAt;
        if (moved.LengthSquared() < MinMove * MinMove)
            return;
        seenAt = physics.LocalPosition;
        moved = Vectors.Normalize(moved);
        if (MathF.Abs(moved.Y) < Steep)
            physics.LocalRotation = Rotations.Slerp(physics.LocalRotation, Rotations.Look(moved), LookShare);
    }
}
