namespace Pavuro.Engine;

/// <summary>A point that a curve passes through, with its slope before and after. An infinite slope makes a step.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn, float SlopeOut)
{
    public CurveKey(float time, float value) : this(time, value, 0, 0) { }
}
