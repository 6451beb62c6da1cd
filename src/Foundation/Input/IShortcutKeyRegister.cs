namespace Pavuro.Foundation;

/// <summary>Found above a button: takes its shortcut.</summary>
public interface IShortcutKeyRegister
{
    void RegisterShortcutKey(PavuroControls control, KeyState keyState, Action callback);
}
