using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;

namespace Pavuro.Client.Vehicles;

/// <summary>A seat of a vehicle. The passenger leaves the vehicle at the seat's position.</summary>
public class VehicleSeatBase : Component
{
    /// <summary>Raised when the local player starts using these controls; None after leaving the vehicle.</summary>
    public static ref Listeners<Action<ControlType>> OnSteered => ref SessionState.Get<PerSession>().OnSteered;

    /// <summary>Index in the vehicle's list of seats; -1 until the vehicle has set it.</summary>
    public int SeatID { get; set; } = -1;

    public SeatType SeatType { get; set; }

    /// <summary>Attachment point for the center of the passenger.</summary>
    public SceneObject AvatarAttachPoint { get; set; } = null!;

    /// <summary>Implements <see cref="IVehicleCamera"/>. Null if the passenger keeps the avatar's own cameras.</summary>
    public QBCameraBase? Camera { get; set; }

    /// <summary>Whether the passenger's item is put away.</summary>
    public bool UnequipVehicleUser { get; set; } = true;

    /// <summary>The controls on touch screens.</summary>
    public ControlType JoystickType { get; set; } = ControlType.BasicVehicle;

    public virtual void Attach(QBAvatar avatar)
    {
        if (UnequipVehicleUser)
            avatar.SceneObject.Get<QBEquipable>()?.Holster();
    }

    public virtual void Detach(QBAvatar avatar)
    {
        if (UnequipVehicleUser)
            avatar.SceneObject.Get<QBEquipable>()?.Unholster();
    }

    /// <summary>Called when the local player has taken the seat.</summary>
    public void TakeOver(QBAvatarLocal avatar)
    {
        if (Camera.OrNull() is { } camera)
        {
            ((IVehicleCamera)camera).Initialize(avatar);
            avatar.AvatarLocal.CameraController.PushCamera(camera);
        }
        if (JoystickType != ControlType.None)
            OnSteered.All?.Invoke(JoystickType);
    }

    public void LetGo(QBAvatarLocal avatar)
    {
        if (Camera.OrNull() is { } camera)
            avatar.AvatarLocal.CameraController.RemoveCamera(camera);
        if (JoystickType != ControlType.None)
            OnSteered.All?.Invoke(ControlType.None);
    }

    sealed class PerSession
    {
        public Listeners<Action<ControlType>> OnSteered;
    }
}

/// <summary>A seat that hides the passenger's lower legs, because it is so low.</summary>
public sealed class VehicleSeatHideLegs : VehicleSeatBase
{
    const float Hidden = 0.001f;

    public override void Attach(QBAvatar avatar)
    {
        base.Attach(avatar);
        ScaleLegs(avatar, Hidden);
    }

    public override void Detach(QBAvatar avatar)
    {
        ScaleLegs(avatar, 1);
        base.Detach(avatar);
    }

    static void ScaleLegs(QBAvatar avatar, float scale)
    {
        if (avatar.Body is not { } body)
            return;
        body.BodyData.GetPartBone(BodyData.PartIndex.RLowLeg).LocalScale = new(scale);
        body.BodyData.GetPartBone(BodyData.PartIndex.LLowLeg).LocalScale = new(scale);
    }
}

/// <summary>The straps of a jetpack, which is worn instead of other things on the back.</summary>
public sealed class VehicleSeatOnBack : VehicleSeatBase
{
    public override void Attach(QBAvatar avatar)
    {
        base.Attach(avatar);
        avatar.Body?.Accessories.IsBackTaken = true;
    }

    public override void Detach(QBAvatar avatar)
    {
        avatar.Body?.Accessories.IsBackTaken = false;
        base.Detach(avatar);
    }
}

/// <summary>The driver's position in a ball. The driver runs, and looks in the direction of movement.</summary>
public sealed class VehicleSeatHamsterWheel : VehicleSeatBase
{
    public override void Attach(QBAvatar avatar)
    {
        base.Attach(avatar);
        avatar.Body?.ShadowVisible = false;
        avatar.Body?.BlobShadow.Enabled = false;
    }

    public override void Detach(QBAvatar avatar)
    {
        if (avatar.Body is { } body)
        {
            body.Rotation = Quaternion.Identity;
            body.ShadowVisible = body.BlobShadow.Enabled = true;
        }
        base.Detach(avatar);
    }
}
