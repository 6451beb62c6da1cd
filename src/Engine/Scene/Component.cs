using System.Collections;

namespace Pavuro.Engine;

/// <summary>
/// A piece of behaviour on a scene object. Override the callbacks that are needed; the others cost nothing.
/// Order: <see cref="OnCreate"/> (inside the call that adds or copies the component), <see cref="OnEnable"/>,
/// <see cref="Start"/> (before its first step), <see cref="FixedUpdate"/>, <see cref="Update"/>, <see cref="LateUpdate"/>,
/// <see cref="OnDisable"/>, <see cref="OnDestroy"/>. Nothing runs while the object is inactive.
/// </summary>
public abstract class Component : EngineObject
{
    [Setting] bool enabled = true;

    internal bool created, running, started, doomed;
    internal int updateSlot = -1, fixedSlot = -1, lateSlot = -1;
    internal List<Routine>? routines;

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    /// <summary>The object's place on the screen, for parts of the interface.</summary>
    public Rect Rect => Object.Rect;

    /// <summary>The component's own switch, apart from its object's active flag.</summary>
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

    /// <summary>Enabled, on an object that is active with all its ancestors.</summary>
    public bool IsActiveAndEnabled => enabled && !IsGone && Object is { IsActive: true };

    protected internal virtual void OnCreate() { }

    protected internal virtual void OnEnable() { }

    protected internal virtual void Start() { }

    protected internal virtual void FixedUpdate() { }

    protected internal virtual void Update() { }

    protected internal virtual void LateUpdate() { }

    protected internal virtual void OnDisable() { }

    protected internal virtual void OnDestroy() { }

    /// <summary>A collider of this object and another began to overlap, one of them being a trigger.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Called after every fixed step while the overlap lasts.</summary>
    protected internal virtual void OnTriggerStay(Collider other) { }

    protected internal virtual void OnTriggerExit(Collider other) { }

    /// <summary>
    /// Runs the steps up to the first wait at once, the rest with the frames that follow. Yield null for the next frame,
    /// a <see cref="Wait"/>, another routine, or an enumerator to run it inside. It ends with its object's deactivation.
    /// Returns null when the object is inactive: nothing ran.
    /// </summary>
    public Routine? StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    public void StopAllRoutines()
    {
        if (routines is null)
            return;
        for (int i = routines.Count - 1; i >= 0 && i < routines.Count; i--)
            routines[i].Stop();
    }

    /// <summary>Takes the component off its object at the end of the frame.</summary>
    public void Destroy() => Loop.Doom(this);

    public T? Get<T>() where T : class => Object.Get<T>();

    public T? FindAbove<T>() where T : class => Object.FindAbove<T>();

    public override string ToString() => $"{Object?.Name}.{GetType().Name}";
}

/// <summary>
/// Marks what a copy of a scene object takes along besides public fields and public properties:
/// a private field that holds a setting, or a class whose instances belong to one component and are copied with it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class)]
public sealed class SettingAttribute : Attribute;
