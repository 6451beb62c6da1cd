namespace Pavuro.Foundation;

/// <summary>Lets a control click the button on the same object.</summary>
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
        if (register is IShortcutKeyUnRegister taker and not Component { IsGone: true })
            taker.UnRegisterShortcutKey(Control, KeyState);
    }
}
