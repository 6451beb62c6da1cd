using Pavuro.Client.Physics;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>The ground below a body.</summary>
public sealed class QBGroundState
{
    /// <summary>Maximum distance in meters at which ground supports a body.</summary>
    public const float GroundDepth = 0.1f;

    /// <summary>Speed away from the ground in meters per second at which a body no longer walks on it.</summary>
    public const float Leaving = 0.5f;

    /// <summary>Normal of a slope of 26 degrees.</summary>
    const float SteepNormal = 0.9f;

    Vector3 gradientDirection;

    /// <summary>Raised after every check, even if nothing has changed.</summary>
    public event Action<GroundChange>? OnGroundChange;

    public bool Grounded { get; private set; }

    /// <summary>Zero without ground.</summary>
    public Vector3 GroundNormal { get; private set; }

    public QBMaterial GroundMaterial { get; private set; } = QBMaterialRepository.Current.InAirMaterial;

    /// <summary>Slope in degrees; -90 on level ground, which has no direction.</summary>
    public float GradientAngle { get; private set; } = -90;

    /// <summary>Distance in meters between the body and the ground that supports it.</summary>
    public float Gap { get; private set; }

    /// <summary>Whether the ground is too steep for moving platforms to carry a body.</summary>
    public bool IsSteep { get; private set; }

    /// <summary>Id of the world object that supports the body; -1 for none.</summary>
    public int WoId { get; private set; } = -1;

    /// <summary>Call this after the body was moved somewhere else. A platform that it stood on must not carry it anymore.</summary>
    public void Forget() => WoId = -1;

    /// <summary>Call this while another motor moves the body, so that only a platform below it carries it later.</summary>
    public void Follow(QBGroundState other) => WoId = other.WoId;

    /// <summary>Checks for ground. The result is reported like any other contact.</summary>
    public bool Update(QbCharacterController controller, Vector3 velocity, float additionalGroundDepth)
    {
        // Avatars that jump over a low object don't stand on it.
        bool found = GroundTest(out var groundHit, controller, velocity, additionalGroundDepth)
            && (controller.Footing != Vector3.Zero
                || Vector3.Dot(controller.Velocity, groundHit.IsEdge ? Vector3.UnitY : groundHit.SlopeNormal) <= Leaving * Time.FixedDelta);
        UpdateGroundData(found, groundHit);
        UpdateGroundChange();
        return found;
    }

    public bool GroundTest(out QBControllerColliderHit groundHit, QbCharacterController controller, Vector3 velocity,
        float additionalGroundDepth) =>
        controller.TestWithOutSliding(additionalGroundDepth + GroundDepth, -Vector3.UnitY, velocity * Time.FixedDelta, out groundHit);

    /// <summary>Sets ground that was found in another way.</summary>
    public void UpdateGroundStateWithHitExternal(in QBControllerColliderHit groundHit)
    {
        UpdateGroundData(true, groundHit);
        UpdateGroundChange();
    }

    /// <summary>Pulls the body down a slope, unless its friction is high enough.</summary>
    public Vector3 ApplySlidingVelocity(Vector3 velocity, float density, QBInteractableBase interactable)
    {
        if (!Grounded)
            return velocity;
        var properties = GroundMaterial.PhysicalProperties;
        float friction = interactable.HandleModifierEffect(AvatarModifierEffect.Friction, properties.Friction);
        var pull = gradientDirection * (MathF.Sin(GradientAngle * (MathF.PI / 180)) * (1 - friction * friction) * QBPhysics.Gravity
            * interactable.HandleModifierEffect(AvatarModifierEffect.Density, density));
        return pull.Length() > interactable.HandleModifierEffect(AvatarModifierEffect.StaticFriction, properties.StaticFriction)
            ? velocity + pull * Time.Delta
            : velocity;
    }

    /// <summary>Converts the downhill direction of a slope to degrees.</summary>
    public static float GetGradientAngle(Vector3 gradientDirection) => Vectors.Angle(Vector3.UnitY, gradientDirection) - 90;

    void UpdateGroundData(bool found, in QBControllerColliderHit groundHit)
    {
        if (!found)
        {
            GroundNormal = Vector3.Zero;
            GroundMaterial = QBMaterialRepository.Current.InAirMaterial;
            (IsSteep, Gap, WoId) = (false, 0, -1);
            return;
        }
        GroundNormal = groundHit.SlopeNormal;
        gradientDirection = QbCharacterController.GetGradientDirection(GroundNormal);
        GradientAngle = GetGradientAngle(gradientDirection);
        GroundMaterial = groundHit.Material;
        IsSteep = groundHit.Hit.Normal.Y <= SteepNormal;
        WoId = groundHit.Hit.WoId;
        Gap = groundHit.Hit.Distance - GroundDepth;
    }

    void UpdateGroundChange()
    {
        bool isGround = GroundNormal.Y > QBControllerColliderHit.SteepestFooting;
        var change = isGround == Grounded ? GroundChange.UnChanged
            : isGround ? GroundChange.FromAirToGrounded
            : GroundChange.FromGroundedToAir;
        Grounded = isGround;
        OnGroundChange?.Invoke(change);
    }
}
