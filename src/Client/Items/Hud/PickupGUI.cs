using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Items;

/// <summary>
/// Attached to the local player's avatar or vehicle. Shows the state of the held item on screen. The instance entered last is the active
/// one.
/// </summary>
public sealed class PickupGUI : Component
{
    /// <summary>The previously active instance.</summary>
    PickupGUI? previous;

    QBPickupOwner pickupOwner = null!;

    /// <summary>Actions that are currently possible with the held item.</summary>
    public static PickupGUIFlags ShowEquipableUI => Present.Shown;

    static PerSession Present => SessionState.Get<PerSession>();

    public void Initialize(QBPickupOwner owner) => pickupOwner = owner;

    /// <summary>Makes this instance active when the player enters a vehicle.</summary>
    public void Enter()
    {
        TakeOver();
        pickupOwner.CurrentItem.OrNull()?.OnEnterVehicleWithWeapon();
    }

    /// <summary>Reactivates the previous instance when the player leaves the vehicle.</summary>
    public void Leave()
    {
        if (ReferenceEquals(Present.Active, this))
            Present.Active = previous;
    }

    protected override void OnEnable() => TakeOver();

    protected override void OnDisable()
    {
        if (ReferenceEquals(Present.Active, this))
            Hide();
    }

    protected override void LateUpdate()
    {
        if (!ReferenceEquals(Present.Active, this) || QBGameControllerBase.PlayModeUI is not { } screens)
            return;
        var item = pickupOwner.CurrentItem.OrNull();
        Present.Shown = item == null ? PickupGUIFlags.None : Read(item);
        if (screens.GetCrossHair() is not { } crossHair)
            return;
        bool aims = !screens.InLobbyState && pickupOwner.IsLocal && pickupOwner.InGunMode;
        if (crossHair.Visible != aims)
            crossHair.Visible = aims;
        if (aims)
            crossHair.UpdateCrossHair(item!);
    }

    void TakeOver()
    {
        if (!ReferenceEquals(Present.Active, this))
            (previous, Present.Active) = (Present.Active, this);
    }

    static void Hide()
    {
        Present.Active = null;
        Present.Shown = PickupGUIFlags.None;
        QBGameControllerBase.PlayModeUI?.GetCrossHair()?.Visible = false;
    }

    sealed class PerSession
    {
        public PickupGUI? Active;
        public PickupGUIFlags Shown;
    }

    PickupGUIFlags Read(PickupItem item) =>
        (item.CanFire ? PickupGUIFlags.CanFire : 0) | (item.CanUnequip ? PickupGUIFlags.CanUnequip : 0)
        | (item.ActivateGunModeOnEquip && !item.IsHolstered ? PickupGUIFlags.ShowCrosshair : 0)
        | (pickupOwner.CanHolster ? PickupGUIFlags.CanHolster : 0) | (item.IsHolstered ? PickupGUIFlags.IsHolstered : 0);
}

/// <summary>Possible actions and states of the held item.</summary>
[Flags]
public enum PickupGUIFlags
{
    None = 0,
    CanFire = 1,
    CanUnequip = 2,
    ShowCrosshair = 4,
    CanHolster = 8,
    IsHolstered = 16,
}
