using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Items;

/// <summary>
/// Sits on whatever the player at this machine fires with, his avatar or a vehicle, and tells the screens what it holds. The one that was
/// entered last has the say.
/// </summary>
public sealed class PickupGUI : Component
{
    /// <summary>The one that had the say before.</summary>
    PickupGUI? own;

    QBPickupOwner pickupOwner = null!;

    /// <summary>What the player can do now with what he holds.</summary>
    public static PickupGUIFlags ShowEquipableUI => Present.Shown;

    static Kept Present => SessionState.Get<Kept>();

    public void Initialize(QBPickupOwner owner) => pickupOwner = owner;

    /// <summary>The player fires with this from now on.</summary>
    public void Enter()
    {
        TakeOver();
        pickupOwner.CurrentItem.OrNone()?.OnEnterVehicleWithWeapon();
    }

    /// <summary>The player has got out: his own hands have the say again.</summary>
    public void Leave()
    {
        if (ReferenceEquals(Present.Active, this))
            Present.Active = own;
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
        var item = pickupOwner.CurrentItem.OrNone();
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
            (own, Present.Active) = (Present.Active, this);
    }

    static void Hide()
    {
        Present.Active = null;
        Present.Shown = PickupGUIFlags.None;
        QBGameControllerBase.PlayModeUI?.GetCrossHair()?.Visible = false;
    }

    sealed class Kept
    {
        public PickupGUI? Active;
        public PickupGUIFlags Shown;
    }

    static PickupGUIFlags Read(PickupItem item) =>
        (item.CanFire ? PickupGUIFlags.CanFire : 0) | (item.CanUnequip ? PickupGUIFlags.CanUnequip : 0)
        | (item.ActivateGunModeOnEquip && !item.IsHolstered ? PickupGUIFlags.ShowCrosshair : 0)
        | (item.CanHolster ? PickupGUIFlags.CanHolster : 0) | (item.IsHolstered ? PickupGUIFlags.IsHolstered : 0);
}

/// <summary>What the player can do with what he holds.</summary>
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
