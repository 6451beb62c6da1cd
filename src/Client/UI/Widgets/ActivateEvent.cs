namespace Pavuro.Client.UI;

/// <summary>Found above a button: opens one of the mode's screens, where the mode has it.</summary>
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

/// <summary>Lets a button open a screen.</summary>
public sealed class ActivateEvent : Component
{
    public ActivateUIElement ActivateTarget { get; set; }

    public void Activate() => FindAbove<IActivateUIElement>()?.Activate(ActivateTarget);
}
