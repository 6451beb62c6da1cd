using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>On the main camera: draws the link that the builder is pulling, from a connector to the pointer.</summary>
public sealed class LineDrawManager : Component
{
    Func<Vector3?>? start;
    Color color;
    LinkObjectBase? line;

    /// <param name="start">Where the line begins in this frame; null for nowhere.</param>
    public void Show(Func<Vector3?> start, Color color)
    {
        Hide();
        (this.start, this.color) = (start, color);
        line = TemplatePool.Instance.LinkObject.Object.Copy().Get<LinkObjectBase>()!;
        // Nobody may pick it.
        line.BoxCollider.Enabled = false;
    }

    public void Hide()
    {
        start = null;
        line.OrNone()?.Object.Destroy();
        line = null;
    }

    protected override void LateUpdate()
    {
        if (line.OrNone() is not { } shown || start!() is not { } from)
            return;
        var camera = Get<Camera>()!;
        // As far away as the connector, so that it looks equally wide.
        shown.UpdateLinkVisual((from, camera.ScreenToWorld(Input.PointerPosition, camera.WorldToScreen(from).Z)));
        shown.LineRenderer.StartColor = shown.LineRenderer.EndColor = color;
    }
}

public static class LineDrawing
{
    extension(MainCameraManager manager)
    {
        public LineDrawManager LineDrawManager => manager.Get<LineDrawManager>()!;
    }
}
