namespace Pavuro.Client.UI;

/// <summary>Switches between window and full screen. Being built here.</summary>
public static class FullScreenController
{
    /// <summary>Once a frame.</summary>
    public static void LateUpdate()
    {
    }
}
