/*
 * Keeps one layout of touch controls per level of a stack and shows the top one. It starts with
 * the avatar's layout; VehicleSeatBase.OnSteered then pushes a layout for a control type and pops
 * it on None, so steering a basic vehicle gives Avatar, BasicVehicle and then Avatar again. The
 * usable option is kept here rather than in a layout, and is applied again whenever the top
 * changes.
 */
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Foundation;

namespace Pavuro.Client.TouchControls;

/// <summary>A stack of touch controls: the avatar's, and above them those of its vehicle.</summary>
public sealed class JoystickControllerStack : Component
{
    readonly List<InGameControls> controls = [];

    /// <summary>The option that the player can use at the moment, or null.</summary>
    ShowUseOption? usable;

    public required InGameControls Avatar { get; set; }

    public required InGameControls BasicVehicle { get; set; }

    public InGameControls? JetPackControls { get; set; }

    public void PushJoystick(ControlType type)
    {
        if (type is not (ControlType.Avatar or ControlType.BasicVehicle or ControlType.Jetpack))
        {
            Log.Error("Pushing unknown joystick");
            return;
        }
        var template = type switch
        {
            ControlType.BasicVehicle => BasicVehicle,
            ControlType.Jetpack => JetPackControls,
            _ => Avatar,
        };
        // Falling back to the avatar's layout still adds an entry, so the Pop that follows on
        // leaving the vehicle removes this one and not the avatar's own.
        if (template == null)
        {
            Log.Warning($"No touch controls for {type}");
            template = Avatar;
        }
        var added = template.Object.Copy(Object).Get<InGameControls>()!;
        if (controls.Count > 0)
            Replace(controls[^1], added);
        controls.Add(added);
        UpdateUseIcon();
    }

    public void Pop()
    {
        Log.Info("Pop");
        if (controls.Count == 0)
            return;
        var removed = controls[^1];
        controls.RemoveAt(controls.Count - 1);
        // This comes before the removed layout is destroyed, because its joystick still has to
        // pass on the thumb.
        if (controls.Count > 0)
            Replace(removed, controls[^1]);
        removed.Object.Destroy();
        UpdateUseIcon();
    }

    public void ShowEUseIcon(ShowUseOption option)
    {
        usable = option;
        UpdateUseIcon();
    }

    public void HideEUseIcon()
    {
        usable = null;
        UpdateUseIcon();
    }

    protected override void OnCreate()
    {
        QBGameControllerTouch.RegisterJoystickControllerStack(this);
        PushJoystick(ControlType.Avatar);
        VehicleSeatBase.OnSteered += HandleVehicle;
    }

    protected override void OnDestroy() => VehicleSeatBase.OnSteered -= HandleVehicle;

    /// <summary>Shows other controls. Players whose thumb is on the joystick don't have to lift it.</summary>
    static void Replace(InGameControls shown, InGameControls next)
    {
        // The thumb is passed on while both layouts are active; the old one is only hidden
        // afterwards.
        next.Object.SetActive(true);
        if (next.Object.GetBelow<JoystickForwardingButton>() is { } joystick)
            shown.Object.GetBelow<JoystickForwardingButton>()?.PassTo(joystick);
        shown.Object.SetActive(false);
    }

    void HandleVehicle(ControlType type)
    {
        if (type == ControlType.None)
            Pop();
        else
            PushJoystick(type);
    }

    void UpdateUseIcon()
    {
        // Without buttons there is nothing to update, but the option stays in the field for the
        // next layout.
        if (controls.Count == 0 || controls[^1].InGameButtons.OrNull() is not { } buttons)
            return;
        if (usable is { } option)
            buttons.ShowEUseIcon(option);
        else
            buttons.HideEUseIcon();
    }
}
