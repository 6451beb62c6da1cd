/*
 * Answers controls from named touch buttons, whose states VirtualInput keeps, and answers Escape
 * and LobbyMenu from the Escape key.
 */
namespace Pavuro.Foundation;

/// <summary>Maps controls to the buttons on a touch screen.</summary>
public sealed class MobileInputMap : IPavuroInputMap
{
    /// <summary>
    /// The names must match those passed to VirtualInput.SetButton, since a name that was never set
    /// reads as not pressed in every state.
    /// </summary>
    static readonly Dictionary<PavuroControls, string> buttonMapping = new()
    {
        [PavuroControls.Jump] = "Jump",
        [PavuroControls.Use] = "Use",
        [PavuroControls.Fire] = "Fire",
        [PavuroControls.Respawn] = "Respawn",
        [PavuroControls.DropCurrentItem] = "DropWeapon",
        [PavuroControls.Holster] = "Holster",
    };

    public bool GetBooleanControl(PavuroControls control, KeyState keyState)
    {
        if (buttonMapping.TryGetValue(control, out string? button))
            return VirtualInput.GetButton(button, keyState);
        // The back key.
        if (control is PavuroControls.Escape or PavuroControls.LobbyMenu)
            return keyState switch
            {
                KeyState.Up => Input.WentUp(Key.Escape),
                KeyState.Down => Input.WentDown(Key.Escape),
                KeyState.Pressed => Input.IsHeld(Key.Escape),
                _ => false,
            };
        // Logged on each call, so a control without a button that is polled every frame fills the
        // log.
        Log.Warning($"Not implemented on mobile {control}");
        return false;
    }
}
