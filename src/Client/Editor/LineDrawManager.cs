using Pavuro.Client.Cameras;

namespace Pavuro.Client.Editor;

/// <summary>On the main camera: draws the link that the builder is pulling, from a connector to the pointer.</summary>
public sealed class LineDrawManager : Component
{
    /// <summary>Metres before the eye at which the pointer is.</summary>
    const float PointerDepth = 1;

    Func<Vector3?>? start;
    Color color;

    /// <summary>The scene names it.</summary>
    public Material? LineMaterial { get; set; }

    /// <param name="start">Where the line begins in this frame; null for nowhere.</param>
    public void Show(Func<Vector3?> start, Color color) => (this.start, this.color) = (start, color);

    public void Hide() => start = null;

    protected override void OnEnable() => Get<Camera>()!.AfterRender += Draw;

    protected override void OnDisable() => Get<Camera>()?.AfterRender -= Draw;

    void Draw(Camera camera)
    {
        if (start?.Invoke() is { } from && MainCameraManager.Instance.IsLogicRendered)
            Graphics.DrawLines([from, camera.ScreenToWorld(Input.PointerPosition, PointerDepth)], color, LineMaterial!);
    }
}

public static class LineDrawing
{
    extension(MainCameraManager manager)
    {
        public LineDrawManager LineDrawManager => manager.Get<LineDrawManager>()!;
    }
}
