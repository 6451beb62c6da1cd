using System.Collections;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// An object in the world or on the screen, with a name, a position, components and children. <para><c>new SceneObject("Lamp") { Components
/// = { … }, Children = { … } }</c> only declares a tree: a template. <see cref="Create"/> and <see cref="Copy(SceneObject?, bool)"/> create
/// live objects, whose components run.</para>
/// </summary>
public class SceneObject : EngineObject
{
    internal CompactList<Component> components;
    internal bool doomed;
    internal Rect? rect;
    ChildList? childList;
    ComponentList? componentList;
    bool active = true;
    int layer;
    object namesake;

    public SceneObject(string name)
    {
        namesake = name;
        Transform = new(this);
    }

    public string Name
    {
        get => namesake as string ?? namesake.ToString() ?? "";
        set => namesake = value;
    }

    public Transform Transform { get; }

    /// <summary>The position and size on the screen, for interface elements. Created on first access.</summary>
    public Rect Rect => rect ?? Add(new Rect());

    /// <summary>From 0 to 31. Cameras and queries can filter by layer.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            if (layer == value)
                return;
            layer = value;
            foreach (var component in components)
            {
                if (component is Collider collider)
                    Colliders.Describe(collider);
                else if (IsActive && component is Renderer renderer)
                    RenderList.SetLayer(renderer, value);
            }
        }
    }

    /// <summary>Whether the object is part of a scene, so that its components run. False for templates.</summary>
    public bool IsLive { get; private set; }

    /// <summary>The scene that the object belongs to. Null for templates.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>Whether the object itself is active, regardless of its ancestors.</summary>
    public bool ActiveSelf
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            if (IsLive && Parent is not { IsActive: false })
                Spread(value);
        }
    }

    /// <summary>Whether the object is live, and it and all its ancestors are active.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the object was destroyed in this frame. It exists until the frame ends, but layouts ignore it.</summary>
    public bool IsDoomed => doomed;

    public SceneObject? Parent => Transform.Parent?.Object;

    public ChildList Children => childList ??= new(this);

    public ComponentList Components => componentList ??= new(this);

    public SceneObject Root => Parent is { } parent ? parent.Root : this;

    /// <summary>The index among the siblings. On the screen, later siblings are drawn in front.</summary>
    public int SiblingIndex
    {
        get => Transform.Parent?.children.IndexOf(Transform) ?? 0;
        set
        {
            if (Transform.Parent is not { } parent)
                return;
            parent.children.Remove(Transform);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), Transform);
            HierarchyChanged?.Invoke(parent.Object);
        }
    }

    /// <summary>Called with the parent whose children were added, removed or reordered.</summary>
    internal static event Action<SceneObject>? HierarchyChanged;

    /// <summary>Creates a live object.</summary>
    public static SceneObject Create(string name, SceneObject? parent = null)
    {
        var created = new SceneObject(name);
        if (parent is not null)
            created.Transform.SetParentRaw(parent.Transform, -1);
        if (parent is null || parent.IsLive)
            created.GoLive();
        if (parent is not null)
            HierarchyChanged?.Invoke(parent);
        return created;
    }

    /// <summary>
    /// Creates a live copy of the whole tree. References inside the tree point to the copies. Meshes, materials and sounds are shared.
    /// </summary>
    public SceneObject Copy(SceneObject? parent = null, bool keepWorldPose = false) => Copy(parent, keepWorldPose, null, null);

    /// <summary>Creates a live copy at a position in the world.</summary>
    public SceneObject Copy(Vector3 position, Quaternion rotation, SceneObject? parent = null) => Copy(parent, true, position, rotation);

    SceneObject Copy(SceneObject? parent, bool keepWorldPose, Vector3? position, Quaternion? rotation)
    {
        var copy = Copier.Copy(this);
        var transform = copy.Transform;
        if (keepWorldPose && position is null && Parent is not null)
            transform.SetLocal(Transform.Position, Transform.Rotation, Transform.Scale);
        if (position is { } place)
            transform.SetLocal(place, rotation ?? Quaternion.Identity, transform.LocalScale);
        if (parent is not null)
        {
            if (keepWorldPose)
            {
                copy.SetParent(parent);
            }
            else
            {
                transform.SetParentRaw(parent.Transform, -1);
                copy.rect?.ParentChanged();
            }
        }
        if (parent is null || parent.IsLive)
            copy.GoLive();
        if (parent is not null)
            HierarchyChanged?.Invoke(parent);
        return copy;
    }

    /// <summary>
    /// Uses the text of another object as the name, and updates it on each access. <see cref="Find"/> ignores such names.
    /// </summary>
    public void NameAfter(object thing) => namesake = thing;

    public void SetActive(bool value) => ActiveSelf = value;

    /// <summary>
    /// Moves the tree below another object, or to the top level with null. By default, its pose in the world stays the same.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorldPose = true, int siblingIndex = -1)
    {
        for (var above = parent; above is not null; above = above.Parent)
            if (ReferenceEquals(above, this))
                throw new ArgumentException($"{Name} can't be moved below itself.");
        var (position, rotation, scale) = keepWorldPose ? (Transform.Position, Transform.Rotation, Transform.Scale) : default;
        var before = Parent;
        if (before is null && IsLive)
            Scene?.roots.Remove(this);
        Transform.SetParentRaw(parent?.Transform, siblingIndex);
        rect?.ParentChanged();
        if (keepWorldPose)
        {
            if (parent is not null)
            {
                var above = parent.Transform.Scale;
                scale = new(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
            }
            Transform.LocalScale = scale;
            Transform.Rotation = rotation;
            Transform.Position = position;
        }
        if (parent is { IsLive: true } && !IsLive)
            GoLive();
        else if (IsLive)
        {
            if (parent is null)
                (Scene ??= Scenes.Active).roots.Add(this);
            else
                SetScene(parent.Scene);
            bool nowActive = active && parent is not { IsActive: false };
            if (nowActive != IsActive)
                Spread(nowActive);
        }
        if (before is not null)
            HierarchyChanged?.Invoke(before);
        if (parent is not null)
            HierarchyChanged?.Invoke(parent);

        static float Divide(float a, float b) => b == 0 ? a : a / b;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Adds a component. If the object is active, the component's create and enable callbacks run before this returns.</summary>
    public T Add<T>(T component) where T : Component
    {
        if (component.Object is not null)
            throw new InvalidOperationException($"{component} belongs to another object.");
        component.Object = this;
        components.Add(component);
        if (component is Rect place)
        {
            rect = place;
            place.ParentChanged();
        }
        if (IsActive)
        {
            Loop.CreateComponent(component);
            Loop.Refresh(component);
        }
        return component;
    }

    /// <summary>The first component of a type or interface on this object, enabled or not.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found && !component.IsDestroyed)
                return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public IEnumerable<T> GetAll<T>() where T : class
    {
        for (int i = 0; i < components.Count; i++)
            if (components[i] is T found)
                yield return found;
    }

    /// <summary>
    /// Finds the component that handles a request: the nearest enabled one of a type or interface, on this object or an active ancestor.
    /// Returns null if there is none, so that the request has no effect.
    /// </summary>
    public T? FindAbove<T>() where T : class
    {
        for (var place = this; place is not null; place = place.Parent)
        {
            if (place.IsLive && !place.IsActive)
                continue;
            foreach (var component in place.components)
                if (component is T found && component.Enabled && !component.IsDestroyed)
                    return found;
        }
        return null;
    }

    /// <summary>The first component on this object or its ancestors, in any state.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var place = this; place is not null; place = place.Parent)
            if (place.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first component on this object or below, in tree order.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !active)
            return null;
        if (Get<T>() is { } found)
            return found;
        foreach (var child in Transform.children)
            if (child.Object.GetBelow<T>(includeInactive) is { } below)
                return below;
        return null;
    }

    /// <summary>All components on this object and below, in tree order.</summary>
    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        CollectBelow(found, includeInactive);
        return found;
    }

    public void CollectBelow<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !active)
            return;
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in Transform.children)
            child.Object.CollectBelow(found, includeInactive);
    }

    /// <summary>Finds a descendant by name: first the direct children, then each subtree in order.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var child in Transform.children)
            if (child.Object.namesake as string == name)
                return child.Object;
        foreach (var child in Transform.children)
            if (child.Object.Find(name) is { } found)
                return found;
        return null;
    }

    public void SetLayerBelow(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.children)
            child.Object.SetLayerBelow(layer);
    }

    /// <summary>Destroys the whole tree at the end of the frame.</summary>
    public void Destroy() => Loop.Doom(this);

    public void Destroy(float afterSeconds) => Loop.DoomLater(this, afterSeconds);

    public override string ToString() => Name;

    internal void GoLive() => GoLiveIn(Parent?.Scene ?? Scenes.Active);

    internal void GoLiveIn(Scene scene)
    {
        SetScene(scene);
        if (Parent is null)
            scene.roots.Add(this);
        MarkLive();
        if (active && Parent is not { IsActive: false })
            Spread(true);
    }

    void MarkLive()
    {
        IsLive = true;
        foreach (var child in Transform.children)
            child.Object.MarkLive();
    }

    void SetScene(Scene? scene)
    {
        if (ReferenceEquals(Scene, scene))
            return;
        Scene = scene;
        foreach (var child in Transform.children)
            child.Object.SetScene(scene);
    }

    // Callbacks may change the tree, so the components are collected first. All are created before the first is enabled.
    void Spread(bool value)
    {
        var changed = Loop.Rent();
        MarkActive(value, changed);
        if (value)
        {
            foreach (var component in changed)
                if (component.Object.IsActive)
                    Loop.CreateComponent(component);
        }
        foreach (var component in changed)
            Loop.Refresh(component);
        Loop.Return(changed);
    }

    void MarkActive(bool value, List<Component> changed)
    {
        if (IsActive == value)
            return;
        IsActive = value;
        changed.AddRange(components.All);
        foreach (var child in Transform.children)
            if (child.Object.active)
                child.Object.MarkActive(value, changed);
    }

    /// <summary>Immediately disables and destroys the whole tree.</summary>
    internal void Remove()
    {
        if (IsDestroyed)
            return;
        ActiveSelf = false;
        Bury();
        var parent = Parent;
        if (parent is null)
            Scene?.roots.Remove(this);
        else
        {
            Transform.SetParentRaw(null, -1);
            HierarchyChanged?.Invoke(parent);
        }
    }

    void Bury()
    {
        foreach (var child in Transform.children.ToArray())
            child.Object.Bury();
        foreach (var component in components.ToArray())
            Loop.Bury(component);
        IsDestroyed = true;
        IsLive = false;
    }
}

public sealed class ComponentList(SceneObject owner) : IEnumerable<Component>
{
    public void Add(Component component) => owner.Add(component);

    public IEnumerator<Component> GetEnumerator()
    {
        for (int i = 0; i < owner.components.Count; i++)
            yield return owner.components[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
