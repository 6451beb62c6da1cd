namespace Pavuro.Client.Logic;

/// <summary>The line of a logic link.</summary>
public sealed class LinkObjectScript : LinkObjectBase
{
    /// <summary>Along the line, to pick it.</summary>
    public BoxCollider BoxCollider { get; set; } = null!;

    public LineRenderer LineRenderer { get; set; } = null!;
}
