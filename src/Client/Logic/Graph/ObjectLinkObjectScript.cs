namespace Pavuro.Client.Logic;

/// <summary>The line from a thing to the model that it works on.</summary>
public sealed class ObjectLinkObjectScript : LinkObjectBase
{
    /// <summary>Along the line, to pick it.</summary>
    public BoxCollider BoxCollider { get; set; } = null!;

    public LineRenderer LineRenderer { get; set; } = null!;
}
