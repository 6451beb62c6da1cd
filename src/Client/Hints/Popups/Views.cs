using System.Collections;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Fades an object in and out.</summary>
public sealed class FirstTimeFadeHandler : Component
{
    Action<SceneObject>? finishedAction;
    SceneObject? targetSceneObject;
    float currentFadeOutTime, currentFadeInTime;
    bool fadingIn, fadingOut;

    public required CanvasGroup CanvasGroup { get; set; }

    public float FadeOutTime { get; set; } = 0.3f;

    public float FadeInTime { get; set; } = 0.3f;

    public void StartFadeIn()
    {
        (fadingIn, currentFadeInTime, CanvasGroup.Alpha) = (true, 0, 0);
    }

    /// <param name="finished">Called once, with the object.</param>
    public void StartFadeOut(Action<SceneObject>? finished, SceneObject target)
    {
        (fadingOut, currentFadeOutTime, targetSceneObject, CanvasGroup.BlocksPointer) = (true, FadeOutTime, target, false);
        finishedAction += finished;
    }

    protected override void Update()
    {
        if (fadingOut)
        {
            currentFadeOutTime -= Time.Delta;
            CanvasGroup.Alpha = Math.Clamp(currentFadeOutTime / FadeOutTime, 0, 1);
            if (currentFadeOutTime > 0)
                return;
            fadingOut = false;
            var finished = finishedAction;
            finishedAction = null;
            finished?.Invoke(targetSceneObject!);
        }
        else if (fadingIn)
        {
            currentFadeInTime += Time.Delta;
            CanvasGroup.Alpha = Math.Clamp(currentFadeInTime / FadeInTime, 0, 1);
            fadingIn = currentFadeInTime < FadeInTime;
        }
    }
}

/// <summary>The visible part of a hint, as a separate window or as part of the hint's screen.</summary>
public class FirstTimeEventPopup : Component
{
    const float JoySeconds = 1.5f;

    // Set by the template.

    public Button? SkipButton { get; set; }

    public required FirstTimeFadeHandler Fader { get; set; }

    /// <summary>Shown when the player has completed the task.</summary>
    public SceneObject? Tick { get; set; }

    /// <summary>The text of the task.</summary>
    public Text? Task { get; set; }

    public AudioSource? Joy { get; set; }

    /// <summary>Whether the player has completed the task. The popup then celebrates for a moment before it fades.</summary>
    internal bool IsAchieved { get; set; }

    internal bool IsOnStack { get; set; }

    public void SetSkippable(bool isSkippable) => SkipButton.OrNull()?.Object.SetActive(isSkippable);

    public void FadeIn() => Fader.StartFadeIn();

    public void StartFade(Action<SceneObject>? finished) => Fader.StartFadeOut(finished, Object);

    /// <summary>Called by buttons that close the popup.</summary>
    public void StartFadeWithSelfPop()
    {
        if (IsAchieved)
            StartRoutine(Enjoy());
        else
            StartFade(PopSelf);
    }

    /// <summary>Removes the popup immediately.</summary>
    public void PopSelf(SceneObject popup)
    {
        if (IsOnStack)
            FindAbove<IUIStack>()?.Close(popup);
        else
            popup.Destroy();
    }

    /// <summary>While another window hides the popup, the celebration stops. The popup then fades when it reappears.</summary>
    protected override void OnEnable()
    {
        if (IsAchieved)
            StartFade(PopSelf);
    }

    IEnumerator Enjoy()
    {
        Tick.OrNull()?.SetActive(true);
        Task.OrNull()?.Color = Look.Confirm;
        Joy.OrNull()?.Play();
        SetSkippable(false);
        yield return Wait.Seconds(JoySeconds);
        StartFade(PopSelf);
    }
}

/// <summary>Shows the progress of the task.</summary>
public sealed class FirstTimeEventPopupWithProgress : FirstTimeEventPopup
{
    /// <summary>In fractions of the bar per second.</summary>
    const float InterpolationSpeed = 0.7f;

    float interpolateToSize;

    public required ProgressBar ProgressBar { get; set; }

    public required Text ProgressText { get; set; }

    public float Progress
    {
        get => ProgressBar.Progress;
        set => ProgressBar.Progress = value;
    }

    public void SetProgress(float current, float maximum)
    {
        ProgressText.Value = $"{current} / {maximum}";
        interpolateToSize = current / maximum;
    }

    protected override void Update()
    {
        if (Progress != interpolateToSize)
            Progress = MathF.Min(interpolateToSize, Progress + Time.Delta * InterpolationSpeed);
    }
}

/// <summary>A line of text.</summary>
public sealed class FirstTimeEventMessage : Component
{
    public required FirstTimeFadeHandler Fader { get; set; }

    public required HintText Message { get; set; }

    /// <param name="text">Translated.</param>
    public void SetText(string text) => Message.Write(text);

    public void FadeIn() => Fader.StartFadeIn();

    public void FadeOut(Action<SceneObject>? finished) => Fader.StartFadeOut(finished, Object);
}

/// <summary>Notifies its subscriber when the object is destroyed, for any reason.</summary>
public sealed class FirstTimeChildDestroyedCallback : Component
{
    Action? destroyed;

    public void SubscribeToOnDestroyed(Action? callback) => destroyed = callback;

    protected override void OnDestroy() => destroyed?.Invoke();
}
