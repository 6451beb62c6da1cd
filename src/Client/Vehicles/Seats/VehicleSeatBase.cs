using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;

namespace Pavuro.Client.Vehicles;

/// <summary>A seat of a vehicle. Its place in the vehicle is where its passenger gets out.</summary>
public class VehicleSeatBase : Component
{
    /// <summary>The player at this machine steers with these controls from now on; none when he has got out.</summary>
    public static ref Listeners<Action<ControlType>> OnSteered => ref SessionState.Get<Kept>().OnSteered;

    /// <summary>Its place in the vehicle's list; -1 until the vehicle knows it.</summary>
    public int SeatID { get; set; } = -1;

    public SeatType SeatType { get; set; }

    /// <summary>The middle of whoever sits there.</summary>
    public SceneObject AvatarAttachPoint { get; set; } = null!;

    /// <summary>With an <see cref="IVehicleCamera"/>; none where the passenger goes on looking through his own.</summary>
    public QBCameraBase? Camera { get; set; }

    /// <summary>Who sits there has put away what he held.</summary>
    public bool UnequipVehicleUser { get; set; } = true;

    /// <summary>What it is steered with on a touch screen.</summary>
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

    /// <summary>The player at this machine sits there from now on.</summary>
    public void TakeOver(QBAvatarLocal avatar)
    {
        if (Camera.OrNone() is { } camera)
        {
            ((IVehicleCamera)camera).Initialize(avatar);
            avatar.AvatarLocal.CameraController.PushCamera(camera);
        }
        if (JoystickType != ControlType.None)
            OnSteered.All?.Invoke(JoystickType);
    }

    public void LetGo(QBAvatarLocal avatar)
    {
        if (Camera.OrNone() is { } camera)
            avatar.AvatarLocal.CameraController.RemoveCamera(camera);
        if (JoystickType != ControlType.None)
            OnSteered.All?.Invoke(ControlType.None);
    }

    sealed class Kept
    {
        public Listeners<Action<ControlType>> OnSteered;
    }
}

/// <summary>In a seat so low that the passenger's lower legs are out of sight.</summary>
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

/// <summary>No seat at all: the passenger runs in the ball, and looks where it rolls.</summary>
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
