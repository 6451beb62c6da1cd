using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A line between two things that are linked. Builders pick it by the box along it.</summary>
public abstract class LinkObjectBase : Component
{
    const float Thickness = 0.2f, GapAtEnds = 0.5f, DashesPerMetre = 0.5f;

    Vector3 startPos = new(float.NaN), endPos;

    public int LinkID { get; set; } = -1;

    public bool IsObjectLink { get; set; }

    /// <summary>Along the line, to pick it.</summary>
    public BoxCollider BoxCollider { get; set; } = null!;

    public LineRenderer LineRenderer { get; set; } = null!;

    /// <summary>Follows both ends, and shows what goes by the link.</summary>
    public virtual void UpdateLinkVisual((Vector3 Start, Vector3 End) ends)
    {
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
        LineRenderer.Material.SetTextureScale(new(length * DashesPerMetre, 1));
    }

    protected static QBWorldObjectClient? Find(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}
