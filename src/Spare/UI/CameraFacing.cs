using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Points the up axis of its object at the camera.</summary>
public sealed class FaceTowardsMainCamera : Component
{
    protected override void LateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return;
        Transform.LookAt(camera.Transform.Position);
        Transform.Rotate(Vector3.UnitX, 90);
    }
}

/// <summary>Points the up axis of its object against the view direction of the camera.</summary>
public sealed class LookAtMainCameraForWorldObject : Component
{
    protected override void LateUpdate()
    {
        if (Camera.Main.OrNull() is { } camera)
            Transform.Rotation = Rotations.FromTo(Vector3.UnitY, -camera.Transform.Forward);
    }
}
