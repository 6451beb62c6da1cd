namespace Pavuro.Client.World;

/// <summary>Previews that are on the screen together take turns at being drawn, so that many of them cost no more than a few.</summary>
/// <param name="drawnPerFrame">So many at the most.</param>
public sealed class PreviewGroup(int drawnPerFrame)
{
    readonly List<Component> shown = [];

    public void Add(Component preview) => shown.Add(preview);

    public void Remove(Component preview) => shown.Remove(preview);

    /// <summary>Only for one that takes part.</summary>
    public bool IsTurnOf(Component preview)
    {
        int turns = (shown.Count + drawnPerFrame - 1) / drawnPerFrame;
        return (Time.Frame + shown.IndexOf(preview)) % turns == 0;
    }
}
