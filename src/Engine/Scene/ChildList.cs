using System.Collections;

namespace Pavuro.Engine;

/// <summary>An object's children in order. Added objects keep their local pose, not their world pose.</summary>
public sealed class ChildList(SceneObject owner) : IEnumerable<SceneObject>
{
    public int Count => owner.Transform.children.Count;

    public SceneObject this[int index] => owner.Transform.children[index].Object;

    public void Add(SceneObject child) => child.SetParent(owner, keepWorldPose: false);

    public void Add(IEnumerable<SceneObject> children)
    {
        foreach (var child in children)
            Add(child);
    }

    /// <summary>A copy of the current children, for loops that change the tree.</summary>
    public SceneObject[] ToArray() => Array.ConvertAll(owner.Transform.children.ToArray(), child => child.Object);

    public IEnumerator<SceneObject> GetEnumerator()
    {
        for (int i = 0; i < owner.Transform.children.Count; i++)
            yield return owner.Transform.children[i].Object;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
