namespace Pavuro.Spare;

/// <summary>Moves or scales an object for a while, alone or as part of an <see cref="AnimationSequence"/>.</summary>
public abstract class TargetAnimation : Component
{
    /// <summary>Raised at the end, with the seconds by which the last frame passed it.</summary>
    public event Action<float>? OnAnimationStopped;

    public bool IsPlaying { get; protected set; }

    /// <summary>Set by the template, or once by code.</summary>
    public SceneObject? Target { get; set; }

    public void SetTarget(SceneObject target)
    {
        if (Target.OrNull() is not null)
        {
            Log.Error("Target already set");
            return;
        }
        Target = target;
        Remember(target.Transform);
    }

    /// <param name="offsetTime">Seconds to skip at the start.</param>
    public abstract void Play(float offsetTime);

    protected override void OnCreate()
    {
        if (Target.OrNull() is { } target)
            Remember(target.Transform);
    }

    /// <summary>Stores the initial state of the target.</summary>
    protected virtual void Remember(Transform target)
    {
    }

    protected void Stop(float extraTime)
    {
        IsPlaying = false;
        OnAnimationStopped?.Invoke(extraTime);
    }
}

/// <summary>Follows a curve, over the seconds since the start.</summary>
public abstract class CurveAnimation : TargetAnimation
{
    double beginTime;

    /// <summary>Set by the template.</summary>
    public Curve AnimationCurve { get; set; } = Curve.Smooth((0, 0), (1, 1));

    public override void Play(float offsetTime)
    {
        beginTime = Time.NowExact - offsetTime;
        IsPlaying = true;
    }

    protected abstract void Show(Transform target, float value);

    /// <summary>Called after the target was updated.</summary>
    protected virtual void Passed(float seconds)
    {
    }

    protected override void Update()
    {
        if (!IsPlaying)
            return;
        float elapsed = (float)(Time.NowExact - beginTime), end = AnimationCurve.LastTime;
        Show(Target!.Transform, AnimationCurve.Evaluate(MathF.Min(elapsed, end)));
        if (elapsed > end)
            Stop(elapsed - end);
        Passed(elapsed);
    }
}

/// <summary>Moves the target to another object, or further in that direction if the curve exceeds 1.</summary>
public sealed class MoveAnimation : CurveAnimation
{
    Vector3 start, direction;

    // Set by the template.

    public SceneObject? MoveTo { get; set; }

    public List<KeyFrameCallback> KeyFrameCallbacks { get; set; } = [];

    public void SubscribeToKeyFrame(string name, Action callback)
    {
        if (KeyFrameCallbacks.Find(keyFrame => keyFrame.KeyFrameName == name) is { } keyFrame)
            keyFrame.Callbacks += callback;
        else
            Log.Error("Failed to find keyFrame");
    }

    public override void Play(float offsetTime)
    {
        base.Play(offsetTime);
        var target = Target!.Transform;
        target.LocalPosition = start;
        direction = target.ToLocal(MoveTo!.Transform.Position) - start;
        foreach (var keyFrame in KeyFrameCallbacks)
            keyFrame.Reset();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        KeyFrameCallbacks.Sort((a, b) => a.KeyFrameIndex.CompareTo(b.KeyFrameIndex));
    }

    protected override void Remember(Transform target) => start = target.LocalPosition;

    protected override void Show(Transform target, float value) => target.LocalPosition = direction * value;

    protected override void Passed(float seconds)
    {
        foreach (var keyFrame in KeyFrameCallbacks)
            keyFrame.Evaluate(seconds, AnimationCurve);
    }
}

/// <summary>Scales the target. The curve is relative to its original size.</summary>
public sealed class ScaleAnimation : CurveAnimation
{
    public Vector3 OriginalScale { get; private set; } = Vector3.One;

    /// <summary>Stops and restores the original size, without an event.</summary>
    public void ResetScaleAnimation()
    {
        Target!.Transform.LocalScale = OriginalScale;
        IsPlaying = false;
    }

    protected override void Remember(Transform target) => OriginalScale = target.LocalScale;

    protected override void Show(Transform target, float value) => target.LocalScale = OriginalScale * value;
}

/// <summary>Plays several animations of one target in order.</summary>
public sealed class AnimationSequence : TargetAnimation
{
    int index;

    /// <summary>Raised when an animation has ended and the next one starts.</summary>
    public event Action<float>? OnIntermediateAnimationStopped;

    /// <summary>Set by the template.</summary>
    public List<TargetAnimation> Animations { get; set; } = [];

    public override void Play(float offsetTime)
    {
        IsPlaying = true;
        Animations[index].Play(0);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var animation in Animations)
            animation.OnAnimationStopped += Continue;
    }

    protected override void Remember(Transform target)
    {
        foreach (var animation in Animations)
            animation.SetTarget(target.Object);
    }

    void Continue(float extraTime)
    {
        if (++index < Animations.Count)
        {
            Animations[index].Play(0);
            OnIntermediateAnimationStopped?.Invoke(extraTime);
            return;
        }
        index = 0;
        Stop(extraTime);
    }
}
