namespace Pavuro.Spare;

/// <summary>Reports when an animation reaches a key of its curve.</summary>
[Setting]
public sealed class KeyFrameCallback
{
    bool fired;

    public event Action? Callbacks;

    public string KeyFrameName { get; set; } = "";

    public int KeyFrameIndex { get; set; }

    /// <summary>Allows it to fire again.</summary>
    public void Reset() => fired = false;

    /// <summary>Returns true once, when the animation has reached the key.</summary>
    public bool Evaluate(float seconds, Curve curve)
    {
        if (fired || seconds < curve.Keys[KeyFrameIndex].Time)
            return false;
        fired = true;
        Callbacks?.Invoke();
        return true;
    }

    public override string ToString() => $"{KeyFrameIndex} {KeyFrameName}";
}
