using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// A bar that leads dead players back into play. The bars appear one after another in the same position. Each continues by itself after a
/// while, but its time stops while the player is busy with something else.
/// </summary>
public abstract class DeathBar : Component
{
    /// <summary>The bars replace each other without animation, and don't hide the world or the chat.</summary>
    public const UIPushOption Option = UIPushOption.HideAllExceptStackBottom | UIPushOption.AtOnce;

    /// <summary>In seconds. Players who close a bar with a key expect the next one, so only a double press is ignored.</summary>
    const float ReactionTime = 0.4f, DoublePressTime = 0.2f;

    float readyAt;

    /// <summary>Whether the player's input may still be meant for the previous bar, which can close by itself at any moment.</summary>
    protected bool IsNew => Time.Now < readyAt;

    /// <summary>Whether a window covers the bar, or the player is typing.</summary>
    protected bool IsHeld => Interface.Selected != null || FindAbove<IUIStack>() is { } stack && stack.IsUIElementBlocked(Object);

    protected override void OnEnable() => readyAt = Time.Now + (Input.AnyKeyWentDown ? DoublePressTime : ReactionTime);
}

/// <summary>Shows how the player died, for long enough to read it.</summary>
public sealed class DeathMessage : DeathBar
{
    /// <summary>In seconds. Earlier input was still meant for the game.</summary>
    const float InputDelay = 0.6f;

    List<IDeathNews> news = [];
    float passed;

    /// <summary>Seconds until the bar continues by itself. Other news on it may take longer.</summary>
    public float Duration { get; set; } = 1.5f;

    public required Button GoOnButton { get; set; }

    /// <summary>Contains all <see cref="IDeathNews"/>. Hidden if there are none.</summary>
    public required SceneObject News { get; set; }

    public void Begin(Action goOn)
    {
        GoOnButton.Clicked += goOn;
        GoOnButton.Interactable = false;
        news = News.GetAllBelow<IDeathNews>(includeInactive: true);
        news.ForEach(static part => part.Begin());
        News.SetActive(news.Exists(static part => part is Component { Object.ActiveSelf: true }));
    }

    protected override void Update()
    {
        if (IsHeld)
            return;
        passed += Time.Delta;
        GoOnButton.Interactable = passed >= InputDelay;
        if (passed >= Duration && !news.Exists(static part => part.IsTelling))
            GoOnButton.Click();
    }
}

/// <summary>Keeps showing the cause of death while the player decides how to respawn.</summary>
public sealed class CauseOfDeathLabel : Component
{
    public required Text Text { get; set; }

    public void Show(string reason)
    {
        Text.Value = reason;
        Object.SetActive(reason.Length > 0);
    }
}

/// <summary>Pauses the countdown while the pointer is over it.</summary>
public sealed class PausesCountdownOnHover : Component, IPointerEnter, IPointerExit
{
    internal bool IsPointerOver { get; private set; }

    public void OnPointerEnter(PointerEvent e) => IsPointerOver = true;

    public void OnPointerExit(PointerEvent e) => IsPointerOver = false;

    protected override void OnDisable() => IsPointerOver = false;
}
