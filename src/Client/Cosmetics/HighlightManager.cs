namespace Pavuro.Client.Cosmetics;

/// <summary>Which items are new to the player. Being built here.</summary>
public static class HighlightManager
{
    public static void Reset()
    {
    }
}
