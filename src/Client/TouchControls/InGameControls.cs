using Pavuro.Client.Items;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.TouchControls;

/// <summary>A layout of touch controls. Creates its buttons and joystick as children.</summary>
public sealed class InGameControls : Component
{
    public InGameButtons? InGameButtonsTemplate { get; set; }

    public SceneObject? AvatarJoystickTemplate { get; set; }

    public InGameButtons? InGameButtons { get; private set; }

    protected override void OnCreate()
    {
        // The joystick is below the buttons, because it would block them otherwise.
        AvatarJoystickTemplate.OrNull()?.Copy(Object);
        InGameButtons = InGameButtonsTemplate.OrNull()?.Object.Copy(Object).Get<InGameButtons>();
    }
}

/// <summary>The buttons of a touch layout. Only buttons that currently have a function are visible.</summary>
public sealed class InGameButtons : Component
{
    // Set by the template.

    public SceneObject? Use { get; set; }

    public SceneObject? Fire { get; set; }

    /// <summary>Replaces Fire while the player holds no item.</summary>
    public SceneObject? Point { get; set; }

    public SceneObject? DropWeapon { get; set; }

    public SceneObject? HolsterButton { get; set; }

    public SceneObject? LeaveVehicle { get; set; }

    /// <summary>With a <see cref="Flow.RespawnButton"/>.</summary>
    public SceneObject? RespawnButton { get; set; }

    public void ShowEUseIcon(ShowUseOption option) => Use.OrNull()?.SetActive(true);

    public void HideEUseIcon() => Use.OrNull()?.SetActive(false);

    protected override void Update()
    {
        var player = QBGameControllerBase.LocalPlayerOrNull;
        bool plays = player?.IsAlive == true;
        var item = plays ? PickupGUI.ShowEquipableUI : PickupGUIFlags.None;
        bool canFire = item.HasFlag(PickupGUIFlags.CanFire) && !item.HasFlag(PickupGUIFlags.IsHolstered);
        Show(Fire, canFire);
        Show(Point, plays && !canFire && !player!.SpawnRoleDataMediator.PickupItemIsInHand.Value);
        Show(DropWeapon, item.HasFlag(PickupGUIFlags.CanUnequip));
        Show(HolsterButton, item.HasFlag(PickupGUIFlags.CanHolster));
        Show(LeaveVehicle, plays && player!.SpawnRoleDataMediator.IsSeated.Value);
        Show(RespawnButton, plays);
        if (!plays)
            HideEUseIcon();
    }

    static void Show(SceneObject? button, bool value)
    {
        if (button.OrNull() is { } shown && shown.ActiveSelf != value)
            shown.SetActive(value);
    }
}
