/*
 * Gives callers a view of an object's components: reads go to the owner's own list, and additions
 * go through the owner's Add.
 */
using System.Collections;

namespace Pavuro.Engine;

public sealed class ComponentList(SceneObject owner) : IEnumerable<Component>
{
    public int Count => owner.components.Count;

    public Component this[int index] => owner.components[index];

    public void Add(Component component) => owner.Add(component);

    public IEnumerator<Component> GetEnumerator() => owner.components.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
