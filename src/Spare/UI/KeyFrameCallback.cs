namespace Pavuro.Spare;

/// <summary>Tells when an animation has come to one of its curve's keys.</summary>
[Setting]
public sealed class KeyFrameCallback
{
    bool fired;

    public event Action? Callbacks;

    public string KeyFrameName { get; set; } = "";

    public int KeyFrameIndex { get; set; }

    /// <summary>It begins anew.</summary>
    public void Reset() => fired = false;

    /// <summary>True when it has just come there.</summary>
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
