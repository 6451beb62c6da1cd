namespace Pavuro.Client.Cameras;

/// <summary>The distance that a world's builder wants between an avatar and its camera.</summary>
static class CameraDistance
{
    const string Key = "distanceToAvatar";

    /// <summary>Metres; none when the world says nothing sensible.</summary>
    internal static float? Read(DataDictionary data)
    {
        if (data.TryGetValue(Key, out var value) && value is float distance && distance > 0 && float.IsFinite(distance))
            return distance;
        Log.Error($"The camera settings hold no {Key}.");
        return null;
    }
}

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
