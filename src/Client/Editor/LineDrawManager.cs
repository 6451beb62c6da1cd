using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// On the main camera: draws the link that the builder is pulling, from a connector to the pointer, and lines for one frame.
/// </summary>
public sealed class LineDrawManager : Component
{
    static readonly Color fromInput = "#EA5548", fromOutput = "#3F7FE8", fromObject = "#FACC15";

    readonly List<LinkLine> linkLines = [];

    /// <summary>As many as there have been lines in one frame.</summary>
    readonly List<LinkObjectBase> shown = [];

    Link? tempLink;
    ObjectLink? tempObjectLink;

    public readonly record struct LinkLine(Vector3 StartPos, Vector3 EndPos, Color Color);

    /// <summary>The end that it lacks hangs on the pointer. None: no link is being pulled.</summary>
    public void SetTempLink(Link? link) => tempLink = link;

    /// <inheritdoc cref="SetTempLink"/>
    public void SetTempObjectLink(ObjectLink? link) => tempObjectLink = link;

    /// <summary>In this frame, if its builder sees links at all.</summary>
    public void DrawLine(in LinkLine line)
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Edit && Get<MainCameraManager>()!.IsLogicRendered)
            DrawLineDirect(line);
    }

    /// <summary>In this frame, whoever looks.</summary>
    public void DrawLineDirect(in LinkLine line) => linkLines.Add(line);

    protected override void LateUpdate()
    {
        if (tempLink is { InputWOID: > 0 } toInput && Find(toInput.InputWOID) is { } input)
            DrawToPointer(input.GetInputConnectorPos(), fromInput);
        else if (tempLink is { OutputWOID: > 0 } toOutput && Find(toOutput.OutputWOID) is { } output)
            DrawToPointer(output.GetOutputConnectorPos(), fromOutput);
        if (tempObjectLink is { } objectLink && Find(objectLink.ObjectConnectorWOID) is { } connector)
            DrawToPointer(connector.GetObjectConnectorPos(), fromObject);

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

    static QBWorldObjectClient? Find(int id) => QBGameControllerBase.WOCM?.GetWorldObjectClient(id);

    static LinkObjectBase CreateLine()
    {
        var line = TemplatePool.Instance.LinkObject.Object.Copy().Get<LinkObjectBase>()!;
        // Nobody may pick it.
        line.BoxCollider.Enabled = false;
        return line;
    }

    /// <summary>As far away as the connector, so that it looks equally wide.</summary>
    void DrawToPointer(Vector3 from, Color color)
    {
        var camera = Get<Camera>()!;
        DrawLine(new(from, camera.ScreenToWorld(Input.PointerPosition, camera.WorldToScreen(from).Z), color));
    }
}

public static class LineDrawing
{
    extension(MainCameraManager manager)
    {
        public LineDrawManager LineDrawManager => manager.Get<LineDrawManager>()!;
    }
}
