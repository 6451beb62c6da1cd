namespace Pavuro.Engine;

/// <summary>How an image shows a part of itself.</summary>
public enum FillKind
{
    Whole,

    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From below.</summary>
    Vertical,

    /// <summary>Like a clock hand from the top.</summary>
    Radial,
}
