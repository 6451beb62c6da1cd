namespace Pavuro.Engine;

/// <summary>Acts when it's clicked with the left button.</summary>
public sealed class Button : Control, IPointerClick
{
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

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && IsInteractable)
            Click();
    }
}
