using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// One of the bars that lead the dead back into play, one after the other in the same place. Each goes on by itself after a while, which
/// doesn't pass as long as he is busy with something else.
/// </summary>
public abstract class DeathBar : Component
{
    /// <summary>They follow each other without a motion, and leave the world and what others say in sight.</summary>
    public const UIPushOption Option = UIPushOption.HideAllExceptStackBottom | UIPushOption.AtOnce;

    /// <summary>Something lies over it, or he writes.</summary>
    protected bool IsHeld => Interface.Selected != null || FindAbove<IUIStack>() is { } stack && stack.IsUIElementBlocked(Object);
}

/// <summary>Tells how the player died, for as long as it takes to read that.</summary>
public sealed class DeathMessage : DeathBar
{
    /// <summary>Seconds. Whoever hammers on a key while he dies didn't mean this.</summary>
    const float Unheard = 0.6f;

    List<IDeathNews> news = [];
    float passed;

    /// <summary>Seconds until it goes on by itself. The rest of the news may take longer.</summary>
    public float Duration { get; set; } = 1.5f;

    public required Button GoOnButton { get; set; }

    /// <summary>With all <see cref="IDeathNews"/>. Without any it isn't seen.</summary>
    public required SceneObject News { get; set; }

    public void Begin(Action goOn)
    {
        // Over the world: who still shoots presses nothing, and no bar waits for a pointer that happens to lie on an offer.
        Input.PlaceLockedCursor(new Vector2(Screen.Width, Screen.Height) / 2);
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
        GoOnButton.Interactable = passed >= Unheard;
        if (passed >= Duration && !news.Exists(static part => part.IsTelling))
            GoOnButton.Click();
    }
}

/// <summary>Keeps telling how the player died while he decides how he comes back.</summary>
public sealed class Obituary : Component
{
    public required Text Text { get; set; }

    public void Show(string reason)
    {
        Text.Value = reason;
        Object.SetActive(reason.Length > 0);
    }
}

/// <summary>What the pointer may rest on without being hurried.</summary>
public sealed class TakesTime : Component, IPointerEnter, IPointerExit
{
    internal bool IsPointerOver { get; private set; }

    public void OnPointerEnter(PointerEvent e) => IsPointerOver = true;

    public void OnPointerExit(PointerEvent e) => IsPointerOver = false;

    protected override void OnDisable() => IsPointerOver = false;
}
