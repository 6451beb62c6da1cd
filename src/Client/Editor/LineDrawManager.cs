using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Draws the link that the builder is dragging, and lines for a single frame. Attached to the main camera.</summary>
public sealed class LineDrawManager : Component
{
    /// <summary>Colors of links by the connector that they start from.</summary>
    internal static readonly Color FromInput = "#FF8274", FromOutput = "#6FA8FF", FromObject = "#FACC15";

    readonly List<LinkLine> linkLines = [];

    /// <summary>Reused for later frames.</summary>
    readonly List<LinkObjectBase> shown = [];

    Wire? wire;
    Link? tempLink;
    ObjectLink? tempObjectLink;

    public readonly record struct LinkLine(Vector3 StartPos, Vector3 EndPos, Color Color);

    /// <summary>Draws a link. A missing end follows the pointer; a link with both ends is connected. Null for none.</summary>
    public void SetTempLink(Link? link) => tempLink = link;

    /// <inheritdoc cref="SetTempLink"/>
    public void SetTempObjectLink(ObjectLink? link) => tempObjectLink = link;

    /// <summary>Draws a line in this frame, if links are visible to the builder.</summary>
    public void DrawLine(in LinkLine line)
    {
        if (IsSeen)
            DrawLineDirect(line);
    }

    /// <summary>Draws a line in this frame, even if links are hidden.</summary>
    public void DrawLineDirect(in LinkLine line) => linkLines.Add(line);

    protected override void LateUpdate()
    {
        if (tempLink is { } link)
        {
            var (output, input) = (Find(link.OutputWOID)?.GetOutputConnectorPos(), Find(link.InputWOID)?.GetInputConnectorPos());
            if ((output ?? input) is { } start)
                Pull(start, output is null ? null : input, output is null ? FromInput : FromOutput);
        }
        if (tempObjectLink is { } objectLink && Find(objectLink.ObjectConnectorWOID) is { } connector)
            Pull(connector.GetObjectConnectorPos(), Find(objectLink.ObjectWOID) is { } target ? ObjectLinkObjectScript.EndAt(target) : null,
                FromObject);
        wire?.Update(Get<Camera>()!, IsSeen);

        for (int i = 0; i < Math.Max(linkLines.Count, shown.Count); i++)
        {
            if (i == shown.Count)
                shown.Add(CreateLine());
            shown[i].Object.SetActive(i < linkLines.Count);
            if (i >= linkLines.Count)
                continue;
            shown[i].UpdateLinkVisual((linkLines[i].StartPos, linkLines[i].EndPos));
            shown[i].LineRenderer.StartColor = shown[i].LineRenderer.EndColor = linkLines[i].Color;
        }
        linkLines.Clear();
    }

    bool IsSeen => QBGameControllerBase.GameMode == QBGameMode.Edit && Get<MainCameraManager>()!.IsLogicRendered;

    static QBWorldObjectClient? Find(int id) => QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(id);

    static LinkObjectBase CreateLine()
    {
        var line = TemplatePool.Instance.LinkObject.Object.Copy().Get<LinkObjectBase>()!;
        // The line can't be clicked.
        line.BoxCollider.Enabled = false;
        return line;
    }

    /// <param name="to">Null for the pointer, at the same distance as the connector.</param>
    void Pull(Vector3 from, Vector3? to, Color color)
    {
        const float MinDistance = 1;
        var camera = Get<Camera>()!;
        (wire ??= new()).Hold(from,
            to ?? camera.ScreenToWorld(Input.PointerPosition, MathF.Max(MinDistance, camera.WorldToScreen(from).Z)), color, to is not null);
    }
}

public static class LineDrawing
{
    extension(MainCameraManager manager)
    {
        public LineDrawManager LineDrawManager => manager.Get<LineDrawManager>()!;
    }
}
