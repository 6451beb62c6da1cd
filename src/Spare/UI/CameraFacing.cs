using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Turns its object's upper side to the player.</summary>
public sealed class FaceTowardsMainCamera : Component
{
    protected override void LateUpdate()
    {
        if (Camera.Main.OrNone() is not { } camera)
            return;
        Transform.LookAt(camera.Transform.Position);
        Transform.Rotate(Vector3.UnitX, 90);
    }
}

/// <summary>Turns its object's upper side against the direction in which the player looks.</summary>
public sealed class LookAtMainCameraForWorldObject : Component
{
    protected override void LateUpdate()
    {
        if (Camera.Main.OrNone() is { } camera)
            Transform.Rotation = Rotations.FromTo(Vector3.UnitY, -camera.Transform.Forward);
    }
}
