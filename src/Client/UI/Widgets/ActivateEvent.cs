namespace Pavuro.Client.UI;

/// <summary>Found above a button: opens one of the mode's screens, if the mode has it.</summary>
public interface IActivateUIElement
{
    void Activate(ActivateUIElement element);
}

public enum ActivateUIElement
{
    AvatarAccessoryShop,
    AvatarAccessoryShopBundles,
    Materials,
    AvatarShop,
    ClientShop,
    BoosterMenu,
}

/// <summary>Opens a screen when a button is clicked.</summary>
public sealed class ActivateEvent : Component
{
    public ActivateUIElement ActivateTarget { get; set; }

    public void Activate() => FindAbove<IActivateUIElement>()?.Activate(ActivateTarget);
}
