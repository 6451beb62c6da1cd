namespace Pavuro.Client.Avatar;

/// <summary>
/// Lets a figure look, lean, point and say something without words. Where it looks and points the derived classes know: from the player
/// at this machine, or from what another one tells.
/// </summary>
public abstract class AvatarLimbManager
{
    const string Idle = "Idle";

    /// <summary>Seconds without a change of view after which the head moves as somebody's who has nothing to do.</summary>
    const float IdleDelay = 2;

    /// <summary>Degrees in a frame from which on the body was turned, and didn't turn.</summary>
    const float MaxYawAllowed = 30;

    /// <summary>Degrees to the left up to which the right arm points; the left one would hide the view.</summary>
    const float RightArmReach = 20;

    readonly Transform avatar;
    float idleTime, previousYaw;
    Vector3 previousLookDirection;

    /// <param name="avatar">Its forward is that of the body.</param>
    /// <param name="enabledChangeHandler">None for a figure that is always there.</param>
    protected AvatarLimbManager(Transform avatar, QBBodyObject body, AvatarEnabledChangeHandler? enabledChangeHandler)
    {
        this.avatar = avatar;
        Limbs = new(avatar, body);
        Trunk = new(avatar, body.BodyData.GetPartBone(BodyData.PartIndex.Torso));
        Emotes = new(Limbs);
        Emotes.OnEmoteUpdate += emote =>
        {
            if (emote == EmoteTypes.None)
                ResetIdleTimer();
            else
                OnEmoteStart?.Invoke(emote.ToString());
        };
        enabledChangeHandler.OrNone()?.OnEnabled += () => SetIsActive(true);
        enabledChangeHandler.OrNone()?.OnDisabled += () => SetIsActive(false);
    }

    /// <summary>The body was turned at once.</summary>
    public event Action? OnAvatarRotate;

    /// <summary>Told the name of the emote.</summary>
    public event Action<string>? OnEmoteStart;

    public TrunkMotion Trunk { get; }

    protected AvatarEmoteHandler Emotes { get; }

    protected LimbRotator Limbs { get; }

    /// <summary>Whether the figure is there at all.</summary>
    protected bool IsActive { get; private set; } = true;

    /// <summary>Where its owner looks, as seen from the body.</summary>
    protected Vector3 LocalLookDirection { get; private set; }

    /// <summary>Whether the limbs follow, or only move as the body does.</summary>
    public void SetLimbRotatorActivity(bool isActive) => Limbs.IsActive = isActive;

    /// <summary>The arms hold something that way, whatever the body does. For null they sink.</summary>
    /// <param name="withBoth">Otherwise the right one does it alone.</param>
    public void Hold(Vector3? direction, bool withBoth)
    {
        Hold(Limbs.RightArm, direction);
        Hold(Limbs.LeftArm, withBoth ? direction : null);
    }

    /// <summary>Late in every frame, when the movements have posed the bones.</summary>
    /// <param name="lookDirection">In the world, of length 1.</param>
    public void UpdateLimbRotations(Vector3 lookDirection)
    {
        LocalLookDirection = avatar.DirectionToLocal(lookDirection);
        if (Vector3.DistanceSquared(LocalLookDirection, previousLookDirection) > 1e-6f)
        {
            ResetIdleTimer();
            OnLookDirectionChange();
        }
        UpdateView();
        Emotes.UpdateEmotes(Time.Delta);
        UpdateLook();
        UpdatePointing();
        previousLookDirection = LocalLookDirection;

        idleTime += Time.Delta;
        if (idleTime >= IdleDelay)
            Limbs.Head.StartBlendingWithAnimation(Idle);
        float yaw = avatar.Angles.Y;
        if (MathF.Abs(Numbers.AngleBetween(previousYaw, yaw)) > MaxYawAllowed)
        {
            Limbs.FinishInterpolation();
            ResetIdleTimer();
            OnAvatarRotate?.Invoke();
        }
        previousYaw = yaw;
        Limbs.UpdateLimbs(Time.Delta);
        Trunk.Update(Time.Delta);
    }

    public abstract void StartEmote(EmoteTypes type);

    /// <summary>Points where the player looks, for a moment.</summary>
    public virtual void StartPointing()
    {
    }

    /// <summary>Asks <see cref="Look"/> for it, in every frame.</summary>
    protected abstract void UpdateLook();

    protected abstract void UpdatePointing();

    /// <summary>Before the emotes go on.</summary>
    protected virtual void UpdateView()
    {
    }

    protected virtual void OnLookDirectionChange()
    {
    }

    protected virtual void SetIsActive(bool isActive)
    {
        IsActive = isActive;
        Emotes.SetIsActive(isActive);
    }

    protected void ResetIdleTimer()
    {
        idleTime = 0;
        Limbs.Head.StopBlendingWithAnimation(Idle);
    }

    /// <summary>Trunk and head share the way up and down; the more it looks aside, the less they bend.</summary>
    /// <param name="yaw">Degrees to the right, up to 90.</param>
    /// <param name="pitch">Degrees down.</param>
    /// <param name="leans">Whether it bends at all: not for what lies behind it.</param>
    protected void Look(float yaw, float pitch, bool leans)
    {
        float aside = leans ? MathF.Abs(yaw) / 90 : 1;
        Limbs.Torso.TrySetNewRotation(0, Share((1.01f - aside) / 1.5f));
        Limbs.Head.TrySetNewRotation(yaw, Share(1.31f - aside));

        float Share(float part) => 2 * MathF.Atan(MathF.Tan(pitch * (MathF.PI / 360)) * part) * (180 / MathF.PI);
    }

    void Hold(LimbController arm, Vector3? direction)
    {
        if (direction is { } aim)
            arm.SetNewRotation(0, MathFunctions.PitchFromLocalDirection(avatar.DirectionToLocal(aim)));
        else if (arm.IsHolding)
            arm.StopRotating();
        arm.IsHolding = direction is not null;
    }

    /// <summary>With the arm on that side.</summary>
    /// <param name="seconds">Until it lets the arm sink; 0 for never.</param>
    protected void Point(float yaw, float pitch, float seconds)
    {
        var (pointing, resting) = yaw > -RightArmReach ? (Limbs.RightArm, Limbs.LeftArm) : (Limbs.LeftArm, Limbs.RightArm);
        pointing.TrySetNewRotation(yaw, pitch, seconds);
        resting.StopRotating();
    }

    protected void StopPointing()
    {
        Limbs.RightArm.StopRotating();
        Limbs.LeftArm.StopRotating();
    }
}
