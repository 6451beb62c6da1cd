namespace Pavuro.Client.Cosmetics;

/// <summary>The catalogue of what avatars can wear. Being built here.</summary>
public static class AccessoryDataManager
{
    public static void Reset()
    {
    }
}
