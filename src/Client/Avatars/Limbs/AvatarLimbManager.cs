namespace Pavuro.Client.Avatars;

/// <summary>
/// Makes an avatar look, lean, point and play emotes. Subclasses get the directions from the local player or from another client.
/// </summary>
public abstract class AvatarLimbManager
{
    const string Idle = "Idle";

    /// <summary>Seconds without a change of view until the head returns to the idle animation.</summary>
    const float IdleDelay = 2;

    /// <summary>Degrees per frame above which the body was rotated by other code instead of turning.</summary>
    const float MaxYawAllowed = 30;

    /// <summary>Degrees to the left up to which the right arm is used. The left one would block the view.</summary>
    const float RightArmReach = 20;

    readonly Transform avatar;
    float idleTime, previousYaw;
    Vector3 previousLookDirection;

    /// <param name="avatar">Its forward direction is that of the body.</param>
    /// <param name="enabledChangeHandler">Null for avatars that are always active.</param>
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
        enabledChangeHandler.OrNull()?.OnEnabled += () => SetIsActive(true);
        enabledChangeHandler.OrNull()?.OnDisabled += () => SetIsActive(false);
    }

    /// <summary>Raised when the body was rotated abruptly.</summary>
    public event Action? OnAvatarRotate;

    /// <summary>Raised with the name of the emote.</summary>
    public event Action<string>? OnEmoteStart;

    public TrunkMotion Trunk { get; }

    protected AvatarEmoteHandler Emotes { get; }

    protected LimbRotator Limbs { get; }

    /// <summary>Whether the avatar is active.</summary>
    protected bool IsActive { get; private set; } = true;

    /// <summary>Where the player looks, relative to the body.</summary>
    protected Vector3 LocalLookDirection { get; private set; }

    /// <summary>Whether the limbs follow the view, or only play the body's animation.</summary>
    public void SetLimbRotatorActivity(bool isActive) => Limbs.IsActive = isActive;

    /// <summary>Makes the arms hold an item in a direction, whatever the body does. Null lowers them.</summary>
    /// <param name="withBoth">Whether both arms hold the item, or only the right one.</param>
    public void Hold(Vector3? direction, bool withBoth)
    {
        Hold(Limbs.RightArm, direction);
        Hold(Limbs.LeftArm, withBoth ? direction : null);
    }

    /// <summary>Call this in the late update, after the animation has posed the bones.</summary>
    /// <param name="lookDirection">In world space, with length 1.</param>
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

    /// <summary>Briefly points where the player looks.</summary>
    public virtual void StartPointing()
    {
    }

    /// <summary>Called every frame. Must call <see cref="Look"/>.</summary>
    protected abstract void UpdateLook();

    protected abstract void UpdatePointing();

    /// <summary>Called before the emotes are updated.</summary>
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

    /// <summary>Distributes the pitch to torso and head. They bend less the further the avatar looks to the side.</summary>
    /// <param name="yaw">Degrees to the right, up to 90.</param>
    /// <param name="pitch">Degrees downward.</param>
    /// <param name="leans">Whether the torso bends at all. False for targets behind the avatar.</param>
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

    /// <summary>Points with the arm on that side.</summary>
    /// <param name="seconds">Seconds until the arm is lowered; 0 for never.</param>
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
