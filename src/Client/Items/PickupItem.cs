using Pavuro.Client.Cameras;

namespace Pavuro.Client.Items;

/// <summary>An item in an avatar's hand. So far it only comes into its owner's view and goes back; what it does is being built here.</summary>
public abstract class PickupItem : Component
{
    SceneObject? originalParent;
    Vector3 originalPos, originalScale;
    Quaternion originalRot;

    /// <summary>The pose before the eyes of its owner; none for an item that isn't looked along.</summary>
    public Transform? FirstPersonTransform { get; set; }

    public bool IsHolstered { get; protected set; }

    public bool FirstPersonCapable => FirstPersonTransform is not null;

    public bool IsInFirstPersonMode => FirstPersonCapable && !IsHolstered;

    /// <summary>It is in the hand now.</summary>
    public virtual void OnEquip()
    {
        originalParent = Object.Parent;
        (originalPos, originalRot, originalScale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
    }

    public void EnterFirstPersonView(QBCameraBase camera)
    {
        if (!IsHolstered && FirstPersonTransform is { } pose)
            HangBelow(camera.Object, pose.LocalPosition, pose.LocalRotation, pose.LocalScale);
    }

    public void LeaveFirstPersonView()
    {
        if (!IsHolstered)
            HangBelow(originalParent, originalPos, originalRot, originalScale);
    }

    void HangBelow(SceneObject? parent, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Object.SetParent(parent, keepWorldPose: false);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (position, rotation, scale);
    }
}
