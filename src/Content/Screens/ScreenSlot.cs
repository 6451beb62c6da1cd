namespace Pavuro.Content;

/// <summary>A slot on the screens that modules fill. Each element sets its position among the others.</summary>
/// <param name="holder">Elements that it already contains are at 0.</param>
sealed class ScreenSlot(SceneObject holder)
{
    readonly List<int> taken = [.. holder.Children.Select(static _ => 0)];

    internal SceneObject Holder => holder;

    /// <param name="at">
    /// Lower numbers come first: at the top, on the left or, if elements overlap, behind the others. Elements with equal numbers keep the
    /// order of the modules.
    /// </param>
    internal void Add(SceneObject part, int at = 0)
    {
        int index = taken.FindLastIndex(other => other <= at) + 1;
        taken.Insert(index, at);
        holder.Children.Add(part);
        part.SiblingIndex = index;
    }
}
