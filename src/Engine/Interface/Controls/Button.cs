namespace Pavuro.Engine;

/// <summary>Performs an action when it's clicked with the left button.</summary>
public sealed class Button : ClickControl
{
    /// <summary>Whether this is the main action of the screen. The Return key presses it if no other control is selected.</summary>
    public bool IsMain { get; set; }

    /// <summary>Called on every click. Copies keep it, so functions in templates must find other objects through the button.</summary>
    public Action<Button>? OnClick { get; set; }

    /// <summary>For listeners that are added and removed while the game runs.</summary>
    public event Action? Clicked;

    /// <summary>Performs the action, even if the player can't click.</summary>
    public void Click()
    {
        NotifyUse();
        OnClick?.Invoke(this);
        Clicked?.Invoke();
    }

    internal override void Act() => Click();
}
