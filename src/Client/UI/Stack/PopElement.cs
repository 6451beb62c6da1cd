namespace Pavuro.Client.UI;

/// <summary>Takes windows away, for the buttons that close them.</summary>
public class PopElement : Component
{
    public List<UIGroupFlags> PopGroupFlags { get; set; } = [UIGroupFlags.None];

    /// <summary>The one in which it lies.</summary>
    public void Pop() => FindAbove<IUIStack>()?.Close(Object);

    /// <summary>All of its groups.</summary>
    public void PopGroups() => FindAbove<IUIStack>()?.PopGroups(PopGroupFlags.Aggregate(UIGroupFlags.None, (all, group) => all | group));
}
