namespace Pavuro.Client.Editor;

/// <summary>The plane on which builders draw. Being built here.</summary>
public static class DrawPlane
{
    public static void Reset()
    {
    }
}
