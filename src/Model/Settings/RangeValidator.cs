namespace Pavuro.Model;

/// <summary>The bounds of a setting, both inclusive. What is not a number lies below every number.</summary>
public readonly record struct RangeValidator<T>(T Min, T Max) where T : IComparable<T>
{
    /// <summary>The value, or for one outside the range the nearer bound, if it may be mended.</summary>
    public T Validate(T value, bool fixIfInValid)
    {
        if (value.CompareTo(Min) < 0)
            return fixIfInValid ? Min : throw new ArgumentException("value <minVal");
        if (value.CompareTo(Max) > 0)
            return fixIfInValid ? Max : throw new ArgumentException("value > maxVal");
        return value;
    }

    public void ValidateRange()
    {
        if (Max.CompareTo(Min) < 0)
            throw new ArgumentException("Min range greater than max range");
    }

    public override string ToString() => $"min {Min}. max {Max}.";
}
