namespace Pavuro.Foundation;

/// <summary>Turns a flat image toward the camera.</summary>
public sealed class FacesCamera : Component
{
    /// <summary>The distance in meters by which the image is moved toward the camera, out of the body that it surrounds.</summary>
    public float Forward { get; set; }

    protected override void LateUpdate()
    {
        if (Camera.Main is not { } camera)
            return;
        var middle = Transform.Parent?.Position ?? default;
        Transform.SetPose(middle + Vectors.Normalize(camera.Transform.Position - middle) * Forward, camera.Transform.Rotation);
    }
}
