namespace Pavuro.Content;

/// <summary>A place on the screens that areas fill. Each part says where it stands among the others.</summary>
/// <param name="holder">What it has from the start stands at 0.</param>
sealed class Place(SceneObject holder)
{
    readonly List<int> taken = [.. holder.Children.Select(static _ => 0)];

    internal SceneObject Holder => holder;

    /// <param name="at">Lower numbers come first: above, on the left or, where parts cover each other, behind. Equal ones stand in the
    /// order of the areas.</param>
    internal void Add(SceneObject part, int at = 0)
    {
        int index = taken.FindLastIndex(other => other <= at) + 1;
        taken.Insert(index, at);
        holder.Children.Add(part);
        part.SiblingIndex = index;
    }
}
