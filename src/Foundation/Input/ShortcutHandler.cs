namespace Pavuro.Foundation;

/// <summary>Clicks the button on the same object when a control is used.</summary>
public sealed class ShortcutHandler : Component
{
    IShortcutKeyRegister? register;

    public PavuroControls Control { get; set; }

    public KeyState KeyState { get; set; } = KeyState.Down;

    protected override void OnCreate()
    {
        register = FindAbove<IShortcutKeyRegister>();
        register?.RegisterShortcutKey(Control, KeyState, () => Get<Button>()?.Click());
    }

    protected override void OnDestroy()
    {
        if (register is IShortcutKeyUnRegister taker and not Component { IsDestroyed: true })
            taker.UnRegisterShortcutKey(Control, KeyState);
    }
}

/// <summary>
/// Calls the callbacks that are bound to controls, for the screen to which it is attached. If a control has several bindings, the latest
/// one is used. Bindings are removed in reverse order.
/// </summary>
public sealed class ShortcutManager : Component, IShortcutKeyRegister, IShortcutKeyUnRegister
{
    readonly Dictionary<PavuroControls, List<ShortcutKey>> shortCutKeys = [];
    bool changed;

    public void RegisterShortcutKey(PavuroControls control, KeyState keyState, Action callback)
    {
        if (!shortCutKeys.TryGetValue(control, out var stack))
            shortCutKeys.Add(control, stack = []);
        stack.Add(new(keyState, callback));
        changed = true;
    }

    public void UnRegisterShortcutKey(PavuroControls control, KeyState keyState)
    {
        if (!shortCutKeys.TryGetValue(control, out var stack))
        {
            Log.Error("Couldn't find shortcut key");
            return;
        }
        stack.RemoveAt(stack.Count - 1);
        if (stack.Count == 0)
            shortCutKeys.Remove(control);
        changed = true;
    }

    protected override void Update()
    {
        if (QBInputWrapper.IsShortcutKeysSuppressed)
            return;
        changed = false;
        foreach (var (control, stack) in shortCutKeys)
        {
            for (int i = stack.Count - 1; i >= 0; i--)
            {
                if (!QBInputWrapper.GetBooleanControl(control, stack[i].KeyState))
                    continue;
                stack[i].Callback();
                break;
            }
            // The callback has changed the screen, so the other controls wait for the next frame.
            if (changed)
                return;
        }
    }

    readonly record struct ShortcutKey(KeyState KeyState, Action Callback);
}

/// <summary>Registers the shortcuts of buttons below it.</summary>
public interface IShortcutKeyRegister
{
    void RegisterShortcutKey(PavuroControls control, KeyState keyState, Action callback);
}

public interface IShortcutKeyUnRegister
{
    void UnRegisterShortcutKey(PavuroControls control, KeyState keyState);
}
