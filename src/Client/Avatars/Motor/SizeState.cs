using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>Changes the size of the player's body for classes and modifiers, and finds a position with enough room when it grows.</summary>
/// <param name="roleSize">Returns the size of the player's class.</param>
public sealed class SizeState(QBInteractableBase interactable, QbCharacterController controller, Func<float> roleSize)
{
    /// <summary>Growth per step, as a fraction of the new size.</summary>
    const float ScalePercent = 0.1f;

    /// <summary>Offsets to check for room, the most likely one first.</summary>
    static readonly Vector3[] relativePositions =
    [
        new(0, 0, 0), new(0, 1, 0), new(0, -1, 0), new(0, 0, 1), new(1, 0, 0), new(-1, 0, 0), new(0, 0, -1), new(1, 0, 1), new(-1, 0, -1),
        new(-1, 0, 1), new(1, 0, -1), new(0, 1, 1), new(1, 1, 0), new(-1, 1, 0), new(0, 1, -1), new(-1, 1, -1),
        new(-1, 1, 1), new(1, 1, -1),
        new(0, -1, 1), new(1, -1, 0), new(-1, -1, 0), new(0, -1, -1), new(1, -1, 1), new(-1, -1, -1), new(-1, -1, 1),
        new(1, -1, -1), new(1, 1, 1),
    ];

    float currentSize = 1;

    /// <summary>Raised when a modifier has enlarged the body, whose hands can then only slap.</summary>
    public event EventHandler? EquipSlapGunEvent;

    public event EventHandler<ScaleArgs>? CameraScaleEvent;

    public event EventHandler? UnEquipSlapGunEvent;

    /// <summary>The size that the body should have now.</summary>
    public float AvatarScale => interactable.HasModifierEffect(AvatarModifierEffect.Scale)
        ? interactable.HandleModifierEffect(AvatarModifierEffect.Scale, 1)
        : roleSize();

    /// <summary>The size of the body. It stays smaller than <see cref="AvatarScale"/> until there is room for a giant.</summary>
    public float BodySize { get; private set; } = 1;

    public float ControllerRadius => controller.Radius;

    public float ControllerCenterY => controller.Center.Y;

    /// <summary>Call this in every fixed step.</summary>
    public void UpdateScale()
    {
        if (AvatarScale != currentSize)
            ScaleChanged();
        else if (BodySize != currentSize)
            Resize();
    }

    public void ScaleChanged()
    {
        float scale = AvatarScale;
        bool grows = scale > currentSize;
        currentSize = scale;
        Resize();
        if (!grows)
            UnEquipSlapGunEvent?.Invoke(this, EventArgs.Empty);
        else if (interactable.HasModifierEffect(AvatarModifierEffect.Scale))
            EquipSlapGunEvent?.Invoke(this, EventArgs.Empty);
    }

    /// <summary>Whether there is room for a body of the given size with its feet at a position.</summary>
    public bool GetIsValidScaledPosition(Vector3 position, float scale) => !QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(
        controller.RadiusBase * scale, position + controller.CenterBase * scale, Quaternion.Identity, QbCharacterController.LayerMask,
        controller.IgnoreWoIds);

    public bool GetIsValidScaledRelativePosition(Vector3 relativePosition, float scale) =>
        GetIsValidScaledPosition(controller.Transform.Position + relativePosition, scale);

    /// <summary>Moves the body away from contacts while it is waiting to grow.</summary>
    public void OnScalingWhileColliding(QBControllerColliderHit hit)
    {
        if (AvatarScale <= currentSize || hit.SlopeNormal == Vector3.UnitY)
            return;
        var fromTouch = controller.Transform.Position + controller.Center - hit.PositionTouchingHit;
        var grown = controller.CenterBase - controller.Center + fromTouch * (controller.Radius / controller.RadiusBase.X);
        controller.Transform.Position += hit.SlopeNormal * Vector3.Dot(hit.SlopeNormal, grown - fromTouch);
    }

    /// <summary>Gives giants a normal body until there is room for them again. Call this before they arrive somewhere else.</summary>
    public void Shrink()
    {
        if (BodySize > 1)
            SetBodySize(1);
    }

    void Resize()
    {
        if (currentSize > BodySize)
        {
            var position = FindValidMoveLocation(currentSize, out bool hasRoom);
            // Giants don't fit into normal rooms, and would be crushed there.
            if (!hasRoom && currentSize > 1)
                return;
            controller.Transform.Position = position;
        }
        SetBodySize(currentSize);
    }

    void SetBodySize(float size)
    {
        BodySize = size;
        controller.SetScale(size);
        // A giant's camera doesn't fit into low rooms either.
        CameraScaleEvent?.Invoke(this, new(size));
    }

    Vector3 FindValidMoveLocation(float scale, out bool hasRoom)
    {
        var position = controller.Transform.Position;
        hasRoom = true;
        for (float size = BodySize; size < scale;)
        {
            var center = position + controller.CenterBase * size;
            size = MathF.Min(scale, size + scale * ScalePercent);
            int place = Array.FindIndex(relativePositions, offset => GetIsValidScaledPosition(position + offset * size, size)
                && (scale <= 1 || offset == Vector3.Zero || IsFree(center, position + offset * size + controller.CenterBase * size)));
            if (place < 0)
            {
                hasRoom = false;
                break;
            }
            position += relativePositions[place] * size;
        }
        return position;
    }

    /// <summary>Giants try to grow in every step. They must not get through walls or small windows that way.</summary>
    bool IsFree(Vector3 from, Vector3 to) => !CollisionDetection.QBElipsoidCast(new(from, Vectors.Normalize(to - from)),
        controller.ElipsoidRadius, Vector3.Distance(from, to), out _, controller.IgnoreWoIds, QbCharacterController.LayerMask);
}
