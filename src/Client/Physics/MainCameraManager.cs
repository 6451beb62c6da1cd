namespace Pavuro.Client.Physics;

/// <summary>Owns the camera through which the world is seen. Being built here.</summary>
public sealed class MainCameraManager : Component
{
    /// <summary>Once a frame, when everything has moved.</summary>
    public void UpdateCamera()
    {
    }
}
