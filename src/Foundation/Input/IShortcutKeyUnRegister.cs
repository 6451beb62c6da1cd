/*
 * Takes back a shortcut binding; ShortcutManager removes the control's latest one, whatever key
 * state is passed.
 */
namespace Pavuro.Foundation;

public interface IShortcutKeyUnRegister
{
    void UnRegisterShortcutKey(PavuroControls control, KeyState keyState);
}
