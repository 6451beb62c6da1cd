namespace Pavuro.Client.Cameras;

/// <summary>A camera that was pulled in comes back out at a steady pace.</summary>
public sealed class CameraLerpToDesiredDistance
{
    const float MoveBackSpeedMPrSec = 4;

    float newDistance = float.PositiveInfinity;

    public Vector3 Update(Vector3 targetPosition, Vector3 cameraPosition)
    {
        float distance = Vector3.Distance(targetPosition, cameraPosition);
        newDistance = MathF.Min(distance, newDistance + MoveBackSpeedMPrSec * Time.Delta);
        return targetPosition + Vectors.Normalize(cameraPosition - targetPosition) * newDistance;
    }
}
