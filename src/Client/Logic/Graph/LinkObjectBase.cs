using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A line between two linked objects. Builders can click the box along it.</summary>
public abstract class LinkObjectBase : Component
{
    const float Thickness = 0.2f, GapAtEnds = 0.5f, DashesPerMeter = 0.5f;

    /// <summary>Width of the line. Under the pointer, it increases with the distance to the camera.</summary>
    const float Width = 0.18f, MaxWidth = 0.3f, ShareOfDistance = 0.022f;

    static readonly Color underPointer = "#FFB224";

    Vector3 startPos = new(float.NaN), endPos;

    public int LinkID { get; set; } = -1;

    public bool IsObjectLink { get; set; }

    /// <summary>The clickable box along the line.</summary>
    public BoxCollider BoxCollider { get; set; } = null!;

    public LineRenderer LineRenderer { get; set; } = null!;

    /// <summary>Whether a click would open the link.</summary>
    public bool IsUnderPointer { get; set; }

    protected abstract Color Color { get; }

    /// <summary>Updates the line's position, and shows whether the link carries a signal.</summary>
    public virtual void UpdateLinkVisual((Vector3 Start, Vector3 End) ends)
    {
        LineRenderer.StartColor = LineRenderer.EndColor = IsUnderPointer ? underPointer : Color;
        LineRenderer.Width = IsUnderPointer && Camera.Main is { } eye
            ? Math.Clamp(Vector3.Distance(eye.Transform.Position, (ends.Start + ends.End) / 2) * ShareOfDistance, Width, MaxWidth)
            : Width;
        if ((startPos, endPos) == ends)
            return;
        (startPos, endPos) = ends;
        float length = Vector3.Distance(startPos, endPos);
        LineRenderer.Points = [startPos, endPos];
        var box = BoxCollider.Transform;
        box.Position = (startPos + endPos) / 2;
        if (length > 0)
            box.Rotation = Rotations.Look((endPos - startPos) / length);
        box.LocalScale = new(Thickness, Thickness, MathF.Max(length - GapAtEnds, Thickness));
        LineRenderer.Material.SetTextureScale(new(length * DashesPerMeter, 1));
    }

    protected static QBWorldObjectClient? Find(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}

/// <summary>The line of a logic link. While it carries a signal, it is light green, to stand out from grass, and animated.</summary>
public sealed class LinkObjectScript : LinkObjectBase
{
    const float MetersPerSecond = 1.5f;

    static readonly Color set = "#8CFF9E", notSet = "#E3E8EF";

    public Link? Link { get; set; }

    protected override Color Color => Link is { IsSet: true } ? set : notSet;

    public override void UpdateLinkVisual((Vector3 Start, Vector3 End) ends)
    {
        base.UpdateLinkVisual(ends);
        if (Link is not { IsSet: true })
            return;
        var offset = LineRenderer.Material.GetTextureOffset();
        LineRenderer.Material.SetTextureOffset(offset with { X = (offset.X - MetersPerSecond * Time.Delta) % 1 });
    }

    /// <summary>Returns null if one of the linked objects no longer exists.</summary>
    internal static (Vector3 Start, Vector3 End)? EndsOf(Link link) =>
        Find(link.OutputWOID) is { } output && Find(link.InputWOID) is { } input
            ? (output.GetOutputConnectorPos(), input.GetInputConnectorPos())
            : null;
}

/// <summary>The line from an object to the model that it affects.</summary>
public sealed class ObjectLinkObjectScript : LinkObjectBase
{
    static readonly Color yellow = "#FACC15";

    protected override Color Color => yellow;

    /// <inheritdoc cref="LinkObjectScript.EndsOf"/>
    internal static (Vector3 Start, Vector3 End)? EndsOf(ObjectLink link) =>
        Find(link.ObjectConnectorWOID) is { } connector && Find(link.ObjectWOID) is { } target
            ? (connector.GetObjectConnectorPos(), EndAt(target)) : null;

    /// <summary>The center of the affected model.</summary>
    public static Vector3 EndAt(QBWorldObjectClient target) =>
        target is QBCubeModelBase model ? model.GetWorldBounds().Center : target.Transform.GetVisibleCenter();
}
