namespace Pavuro.Client.Logic;

/// <summary>A line between two things that are linked.</summary>
public abstract class LinkObjectBase : Component
{
    public int LinkID { get; set; } = -1;

    public bool IsObjectLink { get; set; }
}
