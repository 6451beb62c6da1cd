namespace Pavuro.Client.Cameras;

/// <summary>The distance between avatar and camera that the world's builder has set.</summary>
static class CameraDistance
{
    const string Key = "distanceToAvatar";

    /// <summary>In meters; null if the setting is missing or invalid.</summary>
    internal static float? Read(DataDictionary data)
    {
        if (data.TryGetValue(Key, out var value) && value is float distance && distance > 0 && float.IsFinite(distance))
            return distance;
        Log.Error($"Camera setting {Key} is missing or invalid");
        return null;
    }
}

/// <summary>Moves a camera back to its normal distance at constant speed after it was pulled in.</summary>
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
