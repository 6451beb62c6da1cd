using Pavuro.Client.Accessories;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Looks through the avatar's eyes while it holds a weapon ready. The weapon moves into view, and everything that would block the view only
/// casts a shadow.
/// </summary>
public abstract class FirstPersonCamera : AvatarCamera
{
    const float EnterTime = 0.3f, LeaveTime = 0.25f;

    /// <summary>Minimum distance of a weapon, as a fraction of its usual distance.</summary>
    const float MinWeaponShare = 0.2f;

    const float BarrelRadius = 0.1f, ArmLength = 0.5f;

    /// <summary>Directions from the right and left hand to their shoulder while an item is in first-person view.</summary>
    static readonly Vector3[] shoulderDirections = [new(0.2f, -0.62f, -0.75f), new(-0.2f, -0.62f, -0.75f)];

    readonly List<Renderer> vehiclesHiddenMeshRenderers = new(32);
    readonly List<Arm> arms = [];
    readonly HeadSmoothing headSmoothing = new();
    readonly AvatarCameraDistTransparency onTheWay = new(new(0, 1.5f, 0), 4, 1);
    bool isActive, isInHead;
    bool haveHiddenVehicle;

    /// <summary>Height of the eyes above the body's position.</summary>
    public float CameraHeight { get; set; } = 2;

    // In degrees.

    public float MaxLookAngleDownward { get; set; } = 60;

    public float MaxLookAngleUpward { get; set; } = 60;

    // In degrees per unit of input.

    public float PitchSensitivity { get; set; } = 0.5f;

    public float YawSensitivity { get; set; } = 0.5f;

    public FirstPersonWeaponBob WeaponBob { get; set; } = new();

    public required TargetRotation SmoothRotation { get; set; }

    public ModifierIndicator? ModifierIndicator { get; set; }

    public override CameraType CameraType => CameraType.FirstPersonCamera;

    public override float FieldOfView => 70;

    public override void Enter(QBCameraController camController)
    {
        var view = Manager.ProtectedTransform.Rotation;
        Transform.Rotation = view;
        SmoothRotation.SetTargetRotation(view);
        ModifierIndicator.OrNull()?.Initialize(AvatarLocal);
        AvatarLocal.SetTransparency(1);
        haveHiddenVehicle = false;
        headSmoothing.Clear();
        ActivateFirstPerson();
        UpdateCamera(camController, Manager.ProtectedTransform);
    }

    public override void Exit(QBCameraController camController) => DeactivateFirstPerson();

    public override void Suspend(QBCameraController camController) => DeactivateFirstPerson();

    /// <summary>The item may have been put away meanwhile. Then the camera below shows the world.</summary>
    public override void Resume(QBCameraController camController)
    {
        if (AvatarLocal.CurrentPickup is { FirstPersonCapable: true })
            Enter(camController);
        else
            camController.RemoveCamera(this);
    }

    public override void Reset()
    {
        SmoothRotation.SetTargetRotation(AvatarLocal.Transform.Rotation);
        OnTargetMoved();
    }

    public override void OnTargetMoved() => headSmoothing.Clear();

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        if (AvatarLocal.CurrentPickup is not { IsInFirstPersonMode: true } item)
            return;
        UpdateAvatar();
        Transform.Position = headSmoothing.Follow(AvatarLocal.BodyPosition + new Vector3(0, CameraHeight, 0), CameraRadius, IgnoreAvatarId);
        UpdateCameraRotation();
        WeaponBob.Update();
        KeepOutOfWalls(item);
        arms.ForEach(static arm => arm.Reach());
        base.UpdateCamera(camController, targetTransform);
    }

    /// <summary>The body stays visible until the view has reached the head. Otherwise the weapon would seem to float.</summary>
    public override void OnViewSettled()
    {
        if (isInHead || !isActive)
            return;
        isInHead = Manager.TransitionCamera.TransitionPercentage >= 1;
        if (!isInHead)
        {
            onTheWay.Update(AvatarLocal);
            return;
        }
        AvatarLocal.SetTransparency(1);
        HideBody(true);
    }

    /// <summary>Follows the player's input.</summary>
    protected abstract void UpdateCameraRotation();

    /// <summary>Turns the view by degrees, within its limits.</summary>
    protected void Turn(float pitch, float yaw)
    {
        var target = SmoothRotation.EulerAngles;
        pitch = Math.Clamp(Numbers.AngleBetween(0, target.X) + pitch, -MaxLookAngleUpward, MaxLookAngleDownward);
        SmoothRotation.SetTargetRotation(pitch, target.Y + yaw);
    }

    protected override void OnDestroy() => ModifierIndicator.OrNull()?.Object.Destroy();

    void ActivateFirstPerson()
    {
        (isActive, isInHead) = (true, false);
        onTheWay.Restart();
        MoveItemToFirstpersonView(AvatarLocal.CurrentPickup);
        AvatarLocal.OnEquip += MoveItemToFirstpersonView;
        ModifierIndicator.OrNull()?.Enabled = true;
        Manager.StartTransitionCam(EnterTime, soft: false);
    }

    void DeactivateFirstPerson()
    {
        if (!isActive)
            return;
        isActive = false;
        AvatarLocal.CurrentPickup?.LeaveFirstPersonView();
        RemoveArms();
        HideBody(false);
        if (haveHiddenVehicle)
            ShowVehicle();
        AvatarLocal.OnEquip -= MoveItemToFirstpersonView;
        ModifierIndicator.OrNull()?.ResetIndicators();
        ModifierIndicator.OrNull()?.Enabled = false;
        Manager.StartTransitionCam(LeaveTime, soft: false);
    }

    void MoveItemToFirstpersonView(IFirstPersonItem? item)
    {
        if (item is not { FirstPersonCapable: true })
            return;
        item.EnterFirstPersonView(this);
        WeaponBob.Initialize(item.Transform);
        RemoveArms();
        for (int i = 0; i < item.Grips.Length; i++)
            if (AvatarLocal.CopyArm(isLeft: i > 0).OrNull() is { } arm)
                Hold(item, item.Grips[i], arm, Vectors.Normalize(shoulderDirections[i]));
    }

    /// <summary>Adds a copy of the avatar's arm that leads from the grip out of the view.</summary>
    void Hold(IFirstPersonItem item, Transform grip, SceneObject arm, Vector3 toShoulder)
    {
        arm.SetParent(grip.Object, keepWorldPose: false);
        LayerUtil.SetLayerRecursively(arm.Transform, grip.Object.Layer);
        arm.Transform.LocalPosition = toShoulder * ArmLength;
        arm.Transform.LocalRotation = Rotations.FromTo(Vector3.UnitZ, -toShoulder);
        arms.Add(new(arm, grip, item.Transform, item.Transform.ToLocal(arm.Transform.Position), item.Transform.ToLocal(grip.Position)));
    }

    /// <summary>Other views show the arms of the body instead.</summary>
    void RemoveArms()
    {
        foreach (var arm in arms)
            arm.Object.OrNull()?.Destroy();
        arms.Clear();
    }

    /// <summary>
    /// Moves the weapon closer to the eyes in front of a wall and shrinks it in proportion. That looks the same, but the weapon doesn't
    /// stick in the wall, and shots don't start behind it.
    /// </summary>
    void KeepOutOfWalls(IFirstPersonItem item)
    {
        if (item.MuzzlePoint is not { } muzzle || item.Transform.Object.Parent != Object)
            return;
        var (weapon, scale, eye) = (item.Transform, item.FirstPersonTransform!.LocalScale, Transform.Position);
        weapon.LocalScale = scale;
        float length = Vector3.Distance(eye, muzzle.Position);
        float share = Math.Clamp(CameraCollision.FreeWay(eye, muzzle.Position, BarrelRadius, IgnoreAvatarId) / length, MinWeaponShare, 1);
        (weapon.LocalPosition, weapon.LocalScale) = (weapon.LocalPosition * share, scale * share);
    }

    void HideBody(bool hide)
    {
        foreach (var renderer in AvatarLocal.Torso.OrNull()?.GetAllBelow<Renderer>() ?? [])
            if (renderer.Object.GetAbove<Accessory>() is null)
                renderer.Shadows = hide ? ShadowMode.ShadowOnly : ShadowMode.CastAndReceive;
        AvatarLocal.Torso.OrNull()?.GetAbove<BodyAccessories>()?.IsShadow = hide;
        AvatarLocal.ToggleBlinking(!hide);
    }

    void UpdateAvatar()
    {
        if (AvatarLocal.IsInVehicle)
        {
            if (!haveHiddenVehicle)
                HideVehicle();
            return;
        }
        haveHiddenVehicle = false;
        AvatarLocal.Transform.LocalRotation = Rotations.FromAngles(0, Transform.LocalAngles.Y, 0);
    }

    void HideVehicle()
    {
        haveHiddenVehicle = true;
        vehiclesHiddenMeshRenderers.Clear();
        AvatarLocal.Vehicle.OrNull()?.CollectBelow(vehiclesHiddenMeshRenderers);
        foreach (var renderer in vehiclesHiddenMeshRenderers)
            renderer.Shadows = ShadowMode.ShadowOnly;
    }

    void ShowVehicle()
    {
        haveHiddenVehicle = false;
        foreach (var renderer in vehiclesHiddenMeshRenderers)
            renderer.Shadows = ShadowMode.CastAndReceive;
    }

    /// <param name="Shoulder">Relative to the item, outside the view. It stays there when a throwing motion moves the hand.</param>
    /// <param name="Hand">The hand's position at rest, relative to the item.</param>
    sealed record Arm(SceneObject Object, Transform Grip, Transform Item, Vector3 Shoulder, Vector3 Hand)
    {
        internal void Reach()
        {
            if (Object == null || Grip.Object.IsDestroyed)
                return;
            var way = Item.ToLocal(Grip.Position) - Shoulder;
            Object.Transform.SetPose(Item.ToWorld(Shoulder), Item.Rotation * Rotations.FromTo(Vector3.UnitZ, way));
            Object.Transform.LocalScale = new(1, 1, way.Length() / Vector3.Distance(Shoulder, Hand));
        }
    }
}

/// <summary>
/// The mouse-controlled first-person camera. It only turns while the cursor is locked, so that pointing at a menu doesn't turn the avatar.
/// </summary>
public sealed class DesktopFirstPersonCamera : FirstPersonCamera
{
    public override float DegreesPerPixel => YawSensitivity * QBInputWrapper.MouseSensitivityModifier * Input.UnitsPerPixel;

    protected override void UpdateCameraRotation()
    {
        if (Input.CursorLocked && InputActive)
            Turn(-QBInputWrapper.GetAxisRaw("Mouse Y") * PitchSensitivity, QBInputWrapper.GetAxisRaw("Mouse X") * YawSensitivity);
        Transform.Rotation = SmoothRotation.GetLerpRotation(Transform.Rotation);
    }
}

/// <summary>The touch-controlled first-person camera.</summary>
public sealed class AndroidFirstPersonCamera : FirstPersonCamera
{
    public required AxisBias AxisBias { get; set; }

    public required InputMovementPrecisionModifier InputMovementPrecisionModifier { get; set; }

    protected override void UpdateCameraRotation()
    {
        if (!InputActive)
            return;
        var input = new Vector3(QBInputWrapper.GetAxisWithoutSensitivity("Mouse Y"),
            QBInputWrapper.GetAxisWithoutSensitivity("Mouse X"), 0);
        input = AxisBias.GetBiasedVector(InputMovementPrecisionModifier.GetPrecisionInput(input));
        Turn(input.X * PitchSensitivity, input.Y * YawSensitivity);
        Transform.Rotation = SmoothRotation.GetLerpRotation(Transform.Rotation);
    }
}
