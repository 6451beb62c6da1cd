using System.Collections;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Lets a view come and go.</summary>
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

/// <summary>What a hint shows in the picture, on the stack of the windows or below itself.</summary>
public class FirstTimeEventPopup : Component
{
    const float JoySeconds = 1.5f;

    // The template names these.

    public Button? SkipButton { get; set; }

    public required FirstTimeFadeHandler Fader { get; set; }

    /// <summary>Seen when he has done what it asks.</summary>
    public SceneObject? Tick { get; set; }

    /// <summary>Says what to do.</summary>
    public Text? Task { get; set; }

    public AudioSource? Joy { get; set; }

    /// <summary>He has done it: there is a moment for joy before it fades.</summary>
    internal bool IsAchieved { get; set; }

    internal bool IsOnStack { get; set; }

    public void SetSkippable(bool isSkippable) => SkipButton.OrNone()?.Object.SetActive(isSkippable);

    public void FadeIn() => Fader.StartFadeIn();

    public void StartFade(Action<SceneObject>? finished) => Fader.StartFadeOut(finished, Object);

    /// <summary>For a button that closes it.</summary>
    public void StartFadeWithSelfPop()
    {
        if (IsAchieved)
            StartRoutine(Enjoy());
        else
            StartFade(PopSelf);
    }

    /// <summary>Takes it away, and nothing else.</summary>
    public void PopSelf(SceneObject popup)
    {
        if (IsOnStack)
            FindAbove<IUIStack>()?.Close(popup);
        else
            popup.Destroy();
    }

    IEnumerator Enjoy()
    {
        Tick.OrNone()?.SetActive(true);
        Task.OrNone()?.Color = Look.Confirm;
        Joy.OrNone()?.Play();
        SetSkippable(false);
        yield return Wait.Seconds(JoySeconds);
        StartFade(PopSelf);
    }
}

/// <summary>Counts what he has done of it.</summary>
public sealed class FirstTimeEventPopupWithProgress : FirstTimeEventPopup
{
    /// <summary>Parts of the bar a second.</summary>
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

/// <summary>A line to be read.</summary>
public sealed class FirstTimeEventMessage : Component
{
    public required FirstTimeFadeHandler Fader { get; set; }

    public required HintText Message { get; set; }

    /// <param name="text">Translated.</param>
    public void SetText(string text) => Message.Write(text);

    public void FadeIn() => Fader.StartFadeIn();

    public void FadeOut(Action<SceneObject>? finished) => Fader.StartFadeOut(finished, Object);
}

/// <summary>Tells when its object has gone, whoever took it away.</summary>
public sealed class FirstTimeChildDestroyedCallback : Component
{
    Action? destroyed;

    public void SubscribeToOnDestroyed(Action? callback) => destroyed = callback;

    protected override void OnDestroy() => destroyed?.Invoke();
}
