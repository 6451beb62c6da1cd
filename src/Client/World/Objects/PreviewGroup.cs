namespace Pavuro.Client.World;

/// <summary>Renders the previews on the screen in turns, so that many of them cost no more than a few.</summary>
/// <param name="drawnPerFrame">Maximum number of previews per frame.</param>
public sealed class PreviewGroup(int drawnPerFrame)
{
    readonly List<Component> shown = [];

    public void Add(Component preview) => shown.Add(preview);

    public void Remove(Component preview) => shown.Remove(preview);

    /// <summary>Only call this for a preview in this group.</summary>
    public bool IsTurnOf(Component preview)
    {
        int turns = (shown.Count + drawnPerFrame - 1) / drawnPerFrame;
        return (Time.Frame + shown.IndexOf(preview)) % turns == 0;
    }
}
