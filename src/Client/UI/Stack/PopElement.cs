namespace Pavuro.Client.UI;

/// <summary>Closes windows. Used by close buttons.</summary>
public class PopElement : Component
{
    public List<UIGroupFlags> PopGroupFlags { get; set; } = [UIGroupFlags.None];

    /// <summary>Closes the window that contains it.</summary>
    public void Pop() => FindAbove<IUIStack>()?.Close(Object);

    /// <summary>Closes all windows of its groups.</summary>
    public void PopGroups() => FindAbove<IUIStack>()?.PopGroups(PopGroupFlags.Aggregate(UIGroupFlags.None, (all, group) => all | group));
}
