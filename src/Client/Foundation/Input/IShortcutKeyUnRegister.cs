/*
 * Lets a caller withdraw a shortcut, identified by control and key state together.
 */
namespace Pavuro.Client.Foundation;

public interface IShortcutKeyUnRegister
{
    void UnRegisterShortcutKey(PavuroControls control, KeyState keyState);
}
