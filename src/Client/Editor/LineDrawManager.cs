using Pavuro.Client.Cameras;

namespace Pavuro.Client.Editor;

/// <summary>On the main camera: draws the link that the builder is pulling. Being built here.</summary>
public sealed class LineDrawManager : Component;

public static class LineDrawing
{
    extension(MainCameraManager manager)
    {
        public LineDrawManager? LineDrawManager => manager.Get<LineDrawManager>();
    }
}
