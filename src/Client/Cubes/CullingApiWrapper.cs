namespace Pavuro.Client.Cubes;

/// <summary>Tells who is in sight of the camera and how far away. Being built here.</summary>
public static class CullingApiWrapper
{
    public static void Destroy()
    {
    }

    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostDestroyCleanup()
    {
    }
}
