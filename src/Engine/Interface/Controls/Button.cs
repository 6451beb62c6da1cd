namespace Pavuro.Engine;

/// <summary>Acts when it's clicked with the left button.</summary>
public sealed class Button : ClickControl
{
    /// <summary>What the screen is for: the Return key presses it while no other control is chosen.</summary>
    public bool IsMain { get; set; }

    /// <summary>Called at every click. Copies keep it: in templates use a function that finds what it needs from the button.</summary>
    public Action<Button>? OnClick { get; set; }

    /// <summary>For listeners that come and go while the game runs.</summary>
    public event Action? Clicked;

    /// <summary>What a click does, also when the player can't click.</summary>
    public void Click()
    {
        TellUse();
        OnClick?.Invoke(this);
        Clicked?.Invoke();
    }

    internal override void Act() => Click();
}
