/*
 * Answers whether a control is pressed, held or released by combining the states of its keys.
 * GetBooleanControl gets the keys from KeysOf, leaves out those that another control has reserved
 * through QBInputWrapper or that were typed along with a chat key, and merges the rest into one
 * answer. The table belongs to the instance, and DesktopPlayMode extends it through Map in its
 * constructor. No key state is kept between calls, so each call reads the input afresh.
 */
namespace Pavuro.Foundation;

/// <summary>
/// Keyboard and mouse outside of play. A key can belong to several controls, and a control with several keys is held until the last one is
/// released. The engine releases all keys when the window goes to the background.
/// </summary>
public class DesktopDefaultKeyboardMapping : IPavuroInputMap
{
    /// <summary>
    /// V serves both DropCurrentItem and FocusOnSelectedModel, and both report the same press, so
    /// the caller has to ask only for the control that applies.
    /// </summary>
    readonly Dictionary<PavuroControls, Key[]> keyMapping = new()
    {
        [PavuroControls.PointerSelect] = [Key.MouseLeft],
        [PavuroControls.PointerSelectAlt] = [Key.MouseRight],
        [PavuroControls.EnterObject] = [Key.X],
        [PavuroControls.CloneObject] = [Key.Q],
        [PavuroControls.GroupObjects] = [Key.J],
        // On Macs, the key labeled "delete" is Backspace, and laptops have no other.
        [PavuroControls.DeleteObject] = OperatingSystem.IsMacOS() ? [Key.Delete, Key.Backspace] : [Key.Delete],
        [PavuroControls.LeaveObject] = [Key.Escape],
        [PavuroControls.AddToSelection] = [Key.LeftShift, Key.RightShift],
        [PavuroControls.MoveDrawPlaneUp] = [Key.PageUp],
        [PavuroControls.MoveDrawPlaneDown] = [Key.PageDown],
        [PavuroControls.EmbedChangeGame] = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4],
        [PavuroControls.ToggleFullScreen] = [Key.O],
        [PavuroControls.ShowChat] = [Key.T, Key.Return],
        [PavuroControls.Respawn] = [Key.K],
        [PavuroControls.TogglePlayerParticles] = [Key.Y],
        [PavuroControls.ShowPlayerWindow] = [Key.Tab],
        [PavuroControls.DropCurrentItem] = [Key.V],
        [PavuroControls.Use] = [Key.E],
        [PavuroControls.FocusOnSelectedModel] = [Key.V],
        [PavuroControls.TogglePlayInEditor] = [Key.P],
        [PavuroControls.ToggleLogicRendering] = [Key.L],
        [PavuroControls.ToggleGripdSnapSize] = [Key.G],
        [PavuroControls.ActivateEditCubeTool] = [Key.Digit1],
        [PavuroControls.ActivateDeleteCubeTool] = [Key.Digit2],
        [PavuroControls.ActivetaPaintCubeTool] = [Key.Digit3],
        [PavuroControls.ChangeMaterial] = [Key.R],
        [PavuroControls.OpenInventory] = [Key.I],
        [PavuroControls.OpenShop] = [Key.U],
        [PavuroControls.CreateNewModel] = [Key.N],
        [PavuroControls.ToggleDrawPlane] = [Key.F],
        [PavuroControls.FlipDrawPlane] = [Key.B],
        [PavuroControls.DrawAudioBox] =
        [
            Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6, Key.Digit7, Key.Digit8, Key.Digit9,
        ],
        [PavuroControls.ChatSendLine] = [Key.Return, Key.KeypadEnter],
        [PavuroControls.ChatShiftLineUp] = [Key.Up],
        [PavuroControls.ChatShiftLineDown] = [Key.Down],
        [PavuroControls.ChangeFocus] = [Key.Tab],
        [PavuroControls.ChangeChangeFocusDirection] = [Key.LeftShift, Key.RightShift],
        [PavuroControls.ToggleHD] = [Key.H],
        [PavuroControls.LobbyMenu] = [Key.M, Key.Escape],
        [PavuroControls.Escape] = [Key.Escape],
        [PavuroControls.Holster] = [Key.Q],
        [PavuroControls.EditMoveUp] = [Key.E, Key.Space],
        [PavuroControls.EditMoveDown] = [Key.C, Key.LeftControl],
        [PavuroControls.EditMoveForward] = [Key.W, Key.Up],
        [PavuroControls.EditMoveLeft] = [Key.A, Key.Left],
        [PavuroControls.EditMoveRight] = [Key.D, Key.Right],
        [PavuroControls.EditMoveBackwards] = [Key.S, Key.Down],
        [PavuroControls.EditMoveFast] = [Key.LeftShift, Key.RightShift],
        [PavuroControls.NotificationAcceptFriendshipRequest] = [Key.R],
    };

    /// <summary>The keys of a control, in the order in which they are checked.</summary>
    public ReadOnlySpan<Key> KeysOf(PavuroControls control) => keyMapping.GetValueOrDefault(control);

    /// <summary>
    /// A control without an entry has a null array, which becomes an empty span, so the loop is
    /// skipped and Up, Down and Pressed all give false.
    /// </summary>
    public bool GetBooleanControl(PavuroControls control, KeyState keyState)
    {
        bool down = false, held = false, released = false, stillHeld = false;
        var taker = QBInputWrapper.KeysTakenBy;
        foreach (var key in KeysOf(control))
        {
            // A reservation blocks single keys, not whole controls: while ChatSendLine holds its
            // keys, ShowChat ignores Return but still reacts to T. The chat check applies to the
            // reserving control as well.
            if (taker is { } other && other != control && KeysOf(other).Contains(key) || IsTypedIntoChat(key))
                continue;
            down |= Input.WentDown(key);
            held |= Input.IsHeld(key);
            // Releasing a key that was typed as text doesn't count as a release of the control.
            released |= Input.WentUp(key) && !Input.WasTyped(key);
            // A key can be held and go up in the same frame, so it counts as still held only
            // without a release.
            stillHeld |= Input.IsHeld(key) && !Input.WentUp(key);
        }
        switch (keyState)
        {
            case KeyState.Up:
                // With W and Up both held for one control, letting go of W gives false because Up
                // is still held; letting go of Up afterwards gives true.
                return released && !stillHeld;
            case KeyState.Down:
                // Unlike a release, a press counts for each key, even while another key of the
                // control is already held.
                return down;
            case KeyState.Pressed:
                return held;
            default:
                Log.Error("Unexpected key state.");
                return false;
        }
    }

    /// <summary>Fast typists press other keys in the same frame as a chat key. These belong to the chat, too.</summary>
    bool IsTypedIntoChat(Key key)
    {
        // The range relies on the order of the Key members. Keys outside it, such as Return, are
        // never dropped here, so Return still opens the chat when pressed together with T.
        if (key is not (>= Key.A and <= Key.Digit0 or Key.Space) || !Input.WentDown(key))
            return false;
        foreach (var chat in KeysOf(PavuroControls.ShowChat))
            if (key != chat && Input.WentDown(chat))
                return true;
        return false;
    }

    /// <summary>
    /// Replaces the whole list of keys, so pass every key that the control should keep.
    /// </summary>
    protected void Map(PavuroControls control, params Key[] keys) => keyMapping[control] = keys;
}
