namespace Pavuro.Client.Progression;

/// <summary>The account's level. Being built here.</summary>
public static class LevelingManager
{
    /// <summary>Asks for the level, in the first frame in the world.</summary>
    public static void Initialize(int profileId)
    {
    }

    public static void Destroy()
    {
    }
}
