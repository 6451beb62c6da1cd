namespace Pavuro.Client.Logic;

/// <summary>The line of a logic link: green, and running along, while a signal goes by it.</summary>
public sealed class LinkObjectScript : LinkObjectBase
{
    const float MetersPerSecond = 1.5f;

    static readonly Color set = "#4DBB62", notSet = "#8A8F98";

    /// <summary>What it stands for.</summary>
    public Link? Link { get; set; }

    public override void UpdateLinkVisual((Vector3 Start, Vector3 End) ends)
    {
        base.UpdateLinkVisual(ends);
        bool isSet = Link is { IsSet: true };
        LineRenderer.StartColor = LineRenderer.EndColor = isSet ? set : notSet;
        if (!isSet)
            return;
        var offset = LineRenderer.Material.GetTextureOffset();
        LineRenderer.Material.SetTextureOffset(offset with { X = (offset.X - MetersPerSecond * Time.Delta) % 1 });
    }

    /// <summary>Null when one of them is gone.</summary>
    internal static (Vector3 Start, Vector3 End)? EndsOf(Link link) =>
        Find(link.OutputWOID) is { } output && Find(link.InputWOID) is { } input ? (output.GetOutputConnectorPos(), input.GetInputConnectorPos()) : null;
}
