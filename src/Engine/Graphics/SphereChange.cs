namespace Pavuro.Engine;

/// <summary>A sphere came into view or left it, or got nearer or farther by a band.</summary>
public readonly record struct SphereChange(int Index, bool IsVisible, bool WasVisible, int Band, int PreviousBand)
{
    public bool HasBecomeVisible => IsVisible && !WasVisible;

    public bool HasBecomeInvisible => !IsVisible && WasVisible;
}
