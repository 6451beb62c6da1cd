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
