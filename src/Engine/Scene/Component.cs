using System.Collections;

namespace Pavuro.Engine;

/// <summary>
/// A behavior of a scene object. Override the callbacks that are needed; the others cost nothing. Order: <see cref="OnCreate"/> (inside the
/// call that adds or copies the component), <see cref="OnEnable"/>, <see cref="Start"/> (before its first step), <see cref="FixedUpdate"/>,
/// <see cref="Update"/>, <see cref="LateUpdate"/>, <see cref="OnDisable"/>, <see cref="OnDestroy"/>. Nothing runs while the object is
/// inactive.
/// </summary>
public abstract class Component : EngineObject
{
    [Setting] bool enabled = true;

    internal bool created, running, started, doomed;
    internal int updateSlot = -1, fixedSlot = -1, lateSlot = -1;
    internal List<Routine>? routines;

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    /// <summary>The object's position on the screen, for interface elements.</summary>
    public Rect Rect => Object.Rect;

    /// <summary>Whether the component itself is enabled, regardless of its object.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (created)
                Loop.Refresh(this);
        }
    }

    /// <summary>Whether the component is enabled, and its object and all ancestors are active.</summary>
    public bool IsActiveAndEnabled => enabled && !IsDestroyed && Object is { IsActive: true };

    protected internal virtual void OnCreate() { }

    protected internal virtual void OnEnable() { }

    protected internal virtual void Start() { }

    protected internal virtual void FixedUpdate() { }

    protected internal virtual void Update() { }

    protected internal virtual void LateUpdate() { }

    protected internal virtual void OnDisable() { }

    protected internal virtual void OnDestroy() { }

    /// <summary>Called when a collider of this object starts to overlap with another one. At least one of them is a trigger.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Called after every fixed step while the overlap lasts.</summary>
    protected internal virtual void OnTriggerStay(Collider other) { }

    protected internal virtual void OnTriggerExit(Collider other) { }

    /// <summary>
    /// Starts a coroutine. The steps up to the first wait run immediately, the others in the following frames. Yield null for the next
    /// frame, a <see cref="Wait"/>, another routine, or an enumerator to run it inside. The routine ends when the object is deactivated. If
    /// the object is inactive, nothing runs and the result is null.
    /// </summary>
    public Routine? StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    public void StopAllRoutines()
    {
        if (routines is null)
            return;
        for (int i = routines.Count - 1; i >= 0 && i < routines.Count; i--)
            routines[i].Stop();
    }

    /// <summary>Removes the component from its object at the end of the frame.</summary>
    public void Destroy() => Loop.Doom(this);

    public T? Get<T>() where T : class => Object.Get<T>();

    public T? FindAbove<T>() where T : class => Object.FindAbove<T>();

    public override string ToString() => $"{Object?.Name}.{GetType().Name}";
}

/// <summary>
/// Marks data that is copied with a scene object in addition to public fields and properties: a private field with a setting, or a class
/// whose instances belong to one component and are copied with it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class)]
public sealed class SettingAttribute : Attribute;
