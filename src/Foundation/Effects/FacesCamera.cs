namespace Pavuro.Foundation;

/// <summary>Turns a flat picture to whoever looks.</summary>
public sealed class FacesCamera : Component
{
    /// <summary>Metres by which it comes forward, out of the body around which it shines.</summary>
    public float Forward { get; set; }

    protected override void LateUpdate()
    {
        if (Camera.Main is not { } camera)
            return;
        var middle = Transform.Parent?.Position ?? default;
        Transform.SetPose(middle + Vectors.Normalize(camera.Transform.Position - middle) * Forward, camera.Transform.Rotation);
    }
}
