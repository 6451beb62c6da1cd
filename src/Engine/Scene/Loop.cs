using System.Collections.Concurrent;
using System.Reflection;

namespace Pavuro.Engine;

/// <summary>
/// Runs the parts of each frame in this order: input, pointer events, fixed steps with their contacts, updates, routines, animation, late
/// updates, layout, drawing, end-of-frame routines, destruction. Works in the same way without a window.
/// </summary>
public static class Loop
{
    /// <summary>
    /// Maximum number of seconds that the fixed steps of one frame can catch up. After a longer frame, the remaining steps are dropped. The
    /// window's frames are shorter, so players on slow machines move as fast and jump as high as the others.
    /// </summary>
    public const float MaxCatchUp = 16 * Time.FixedDelta;

    static readonly StepList fixedSteps = new(), frames = new(), lateFrames = new();
    static readonly Action<Component> runFixed = c => c.FixedUpdate(), runFrame = c => c.Update(), runLate = c => c.LateUpdate();
    static readonly Action<Component, int> fixedMoved = (c, slot) => c.fixedSlot = slot, frameMoved = (c, slot) => c.updateSlot = slot,
        lateMoved = (c, slot) => c.lateSlot = slot;
    static readonly List<Component> starting = [], doomedComponents = [];
    static readonly List<SceneObject> doomedObjects = [];
    static readonly List<(SceneObject Object, double Time)> doomedLater = [];
    static readonly Stack<List<Component>> lists = new();
    static double fixedDebt;
    static int lastFrame = -1;

    internal static readonly List<Routine> Routines = [];

    /// <summary>The steps of other parts of the engine within a frame, in this order.</summary>
    internal static event Action? InputStep, PointerStep, ContactStep, AnimationStep, ParticleStep, SoundStep, LayoutStep, DrawStep;

    /// <summary>Whether the program should end. Checked by the window's loop.</summary>
    public static bool Quitting { get; internal set; }

    /// <summary>Called before the program ends, for last messages to the server.</summary>
    public static event Action? QuitNotice;

    /// <summary>Ends the program. No more components and routines run in this frame, because their objects may already be destroyed.</summary>
    public static void Quit()
    {
        if (Quitting)
            return;
        Quitting = true;
        Guard(QuitNotice);
        lastFrame = Time.Frame;
        fixedSteps.Stop();
        frames.Stop();
        lateFrames.Stop();
    }

    static void Run(StepList steps, Action<Component> step)
    {
        if (Time.Frame != lastFrame)
            steps.Run(step);
    }

    /// <summary>Runs one frame, <paramref name="seconds"/> after the last.</summary>
    public static void Frame(float seconds)
    {
        double start = Time.Real;
        Time.Frame++;
        Time.RealDelta = seconds;
        Time.frameDelta = seconds * Time.Scale;
        Time.frameClock += Time.frameDelta;
        Time.SmoothDelta += (Time.frameDelta - Time.SmoothDelta) * 0.2f;

        Guard(InputStep);
        Guard(PointerStep);

        fixedDebt = Math.Min(fixedDebt + Time.frameDelta, MaxCatchUp);
        // Dropped steps count as done, because smooth movement between steps compares the two clocks.
        Time.fixedClock = Time.frameClock - fixedDebt;
        while (fixedDebt >= Time.FixedDelta)
        {
            fixedDebt -= Time.FixedDelta;
            FixedStep();
        }

        RunStarts();
        Run(frames, runFrame);
        RunRoutines(endOfFrame: false);
        Guard(AnimationStep);
        RunStarts();
        Run(lateFrames, runLate);
        Guard(ParticleStep);
        Guard(SoundStep);
        Guard(LayoutStep);
        Guard(DrawStep);
        RunRoutines(endOfFrame: true);
        Routines.RemoveAll(routine => routine.IsDone);
        RunDestructions();
        Guard(Scenes.LoadWaiting);

        fixedSteps.Compact(fixedMoved);
        frames.Compact(frameMoved);
        lateFrames.Compact(lateMoved);
        Time.Worked = Time.Real - start;
    }

    static void FixedStep()
    {
        Time.inFixedStep = true;
        Time.fixedClock += Time.FixedDelta;
        try
        {
            RunStarts();
            Run(fixedSteps, runFixed);
            Guard(ContactStep);
        }
        finally
        {
            Time.inFixedStep = false;
        }
    }

    static void RunStarts()
    {
        // Starting a component can activate others. They start in the same pass.
        for (int i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            if (component.started || !component.running)
                continue;
            component.started = true;
            try
            {
                component.Start();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
        starting.Clear();
    }

    static void RunRoutines(bool endOfFrame)
    {
        int end = Routines.Count;
        for (int i = 0; i < end && Time.Frame != lastFrame; i++)
            Routines[i].Step(endOfFrame);
    }

    internal static void CreateComponent(Component component)
    {
        if (component.created || component.IsDestroyed)
            return;
        component.created = true;
        try
        {
            component.OnCreate();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, component);
        }
    }

    /// <summary>Starts or stops a component according to its own state and that of its object.</summary>
    internal static void Refresh(Component component)
    {
        bool shouldRun = component.created && component.IsActiveAndEnabled;
        if (!component.Object.IsActive && component.routines is { Count: > 0 })
            component.StopAllRoutines();
        if (shouldRun == component.running)
            return;
        component.running = shouldRun;
        if (shouldRun)
        {
            var kinds = CallbackKinds.Of(component);
            if (kinds.Fixed)
                component.fixedSlot = fixedSteps.Add(component);
            if (kinds.Frame)
                component.updateSlot = frames.Add(component);
            if (kinds.Late)
                component.lateSlot = lateFrames.Add(component);
            if (!component.started)
                starting.Add(component);
        }
        else
        {
            Leave(fixedSteps, ref component.fixedSlot);
            Leave(frames, ref component.updateSlot);
            Leave(lateFrames, ref component.lateSlot);
        }
        try
        {
            if (shouldRun)
                component.OnEnable();
            else
                component.OnDisable();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, component);
        }

        static void Leave(StepList list, ref int slot)
        {
            if (slot >= 0)
                list.Remove(slot);
            slot = -1;
        }
    }

    internal static void Doom(SceneObject sceneObject)
    {
        if (sceneObject.doomed)
            return;
        sceneObject.doomed = true;
        sceneObject.rect?.LeaveRoom();
        if (sceneObject.IsLive)
            doomedObjects.Add(sceneObject);
    }

    // Uses the frame clock even in a fixed step, because the fixed clock falls behind in long frames.
    internal static void DoomLater(SceneObject sceneObject, float seconds) => doomedLater.Add((sceneObject, Time.frameClock + seconds));

    internal static void Doom(Component component)
    {
        if (component.doomed)
            return;
        component.doomed = true;
        doomedComponents.Add(component);
    }

    static void RunDestructions()
    {
        for (int i = doomedLater.Count - 1; i >= 0; i--)
        {
            if (doomedLater[i].Time > Time.frameClock)
                continue;
            Doom(doomedLater[i].Object);
            doomedLater.RemoveAt(i);
        }
        // Callbacks may destroy more objects. These are removed in the same pass.
        for (int i = 0; i < doomedComponents.Count; i++)
        {
            var component = doomedComponents[i];
            component.Enabled = false;
            Bury(component);
            component.Object.components.Remove(component);
        }
        doomedComponents.Clear();
        for (int i = 0; i < doomedObjects.Count; i++)
            doomedObjects[i].Remove();
        doomedObjects.Clear();
    }

    internal static void Bury(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.StopAllRoutines();
        if (component.created)
        {
            try
            {
                component.OnDestroy();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
        component.IsDestroyed = true;
    }

    internal static List<Component> Rent() => lists.TryPop(out var list) ? list : [];

    internal static void Return(List<Component> list)
    {
        list.Clear();
        lists.Push(list);
    }

    static void Guard(Action? step)
    {
        if (step is null)
            return;
        foreach (var part in Delegate.EnumerateInvocationList(step))
        {
            try
            {
                part();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    /// <summary>Notifies all listeners, even if one of them fails.</summary>
    internal static void Tell<T>(Action<T>? listeners, T news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(news);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}

/// <summary>The callbacks that a component type overrides. Only these are called.</summary>
readonly record struct CallbackKinds(bool Fixed, bool Frame, bool Late)
{
    static readonly ConcurrentDictionary<Type, CallbackKinds> byType = new();

    internal static CallbackKinds Of(Component component) => byType.GetOrAdd(component.GetType(), static type =>
        new(Overrides(type, nameof(Component.FixedUpdate)), Overrides(type, nameof(Component.Update)), Overrides(type,
            nameof(Component.LateUpdate))));

    static bool Overrides(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType
            != typeof(Component);
}
