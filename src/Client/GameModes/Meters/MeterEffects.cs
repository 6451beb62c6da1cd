/*
 * Two visual effects that are started through ExecuteEffect: one enlarges an object briefly, the
 * other slides one into view and back. Both capture the resting size or position on first use,
 * calculate every step from it, and return to it when disabled.
 */
using System.Collections;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Enlarges an object for a moment.</summary>
public sealed class GameMeterUpdatedEffect : GameMeterVisualEffect
{
    Vector3? startSize;
    double? startedAt;

    public required Rect ScaleTarget { get; set; }

    /// <summary>The increase, as a fraction of its size.</summary>
    public float ScaleStrength { get; set; } = 0.16f;

    /// <summary>Seconds to grow, and the same time to shrink.</summary>
    public float ScaleTime { get; set; } = 0.1f;

    public override void ExecuteEffect()
    {
        // A repeated call restarts the effect from the resting size.
        if (IsActiveAndEnabled)
            startedAt = Time.NowExact;
    }

    protected override void Update()
    {
        if (startedAt is not { } start)
            return;
        // Runs from 0 to 2 and peaks at 1. With the default values, the size is 1.08 times the
        // original after 0.05 s, 1.16 times after 0.1 s and 1.08 times again after 0.15 s.
        float way = (float)(Time.NowExact - start) / ScaleTime;
        // Scale still runs below with part 0, so the last frame restores the exact size.
        if (way >= 2)
            startedAt = null;
        Scale(MathF.Max(0, 1 - MathF.Abs(1 - way)));
    }

    protected override void OnDisable()
    {
        startedAt = null;
        Scale(0);
    }

    void Scale(float part) => ScaleTarget.Transform.LocalScale =
        (startSize ??= ScaleTarget.Transform.LocalScale) * (1 + part * ScaleStrength);
}

/// <summary>Slides into view for a moment, and stays while the pointer is over it.</summary>
public sealed class SlideOnClick : GameMeterVisualEffect, IPointerEnter, IPointerExit
{
    Vector2? startPos;
    bool slides, holding;

    public required Rect RectTransform { get; set; }

    /// <summary>The position in view.</summary>
    public Vector2 TargetPos { get; set; }

    /// <summary>Complete slides per second.</summary>
    public float LerpSpeed { get; set; } = 4;

    /// <summary>In seconds.</summary>
    public float WaitBeforeMoveBack { get; set; } = 2.5f;

    public void SetNewStartPosition(Vector2 newPos) => TargetPos = newPos;

    public override void ExecuteEffect()
    {
        // Calls during a slide are ignored and don't prolong the wait.
        if (!IsActiveAndEnabled || slides)
            return;
        slides = true;
        StartRoutine(Slide());
    }

    public void OnPointerEnter(PointerEvent e)
    {
        holding = true;
        ExecuteEffect();
    }

    public void OnPointerExit(PointerEvent e) => holding = false;

    protected override void OnDisable()
    {
        StopAllRoutines();
        // A stopped routine never reaches its last line, so slides must be reset here, or later
        // calls would be ignored.
        slides = holding = false;
        Place(0);
    }

    IEnumerator Slide()
    {
        yield return pTween.To(1 / LerpSpeed, 0, 1, Place);
        yield return Wait.Seconds(WaitBeforeMoveBack);
        // The pointer matters only until this loop ends. Once the way back has begun, entering
        // again doesn't reverse it.
        while (holding)
            yield return null;
        yield return pTween.To(1 / LerpSpeed, 1, 0, Place);
        slides = false;
    }

    void Place(float part) => RectTransform.AnchoredPosition = Vector2.Lerp(startPos ??= RectTransform.AnchoredPosition, TargetPos, part);
}
