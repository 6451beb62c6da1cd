namespace Pavuro.Client.Foundation;

/// <summary>Turns a flat picture to whoever looks.</summary>
public sealed class FacesCamera : Component
{
    protected override void LateUpdate()
    {
        if (Camera.Main is { } camera)
            Transform.Rotation = camera.Transform.Rotation;
    }
}
