namespace Pavuro.Engine;

/// <summary>
/// Base class of everything that can be destroyed while there are still references to it. A destroyed object equals null, so <c>thing ==
/// null</c> tests whether it still exists. (<c>is null</c>, <c>?.</c> and <c>??</c> only test the reference. The build rejects them outside
/// the engine.)
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    /// <summary>Unique during one run of the program.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>True from the end of the frame in which it was destroyed.</summary>
    public bool IsDestroyed { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        if (a is null)
            return b!.IsDestroyed;
        return b is null && a.IsDestroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => Id;
}

public static class EngineObjectExtensions
{
    /// <summary>
    /// Returns the object, or null if it has been destroyed. This makes <c>?.</c> and <c>??</c> safe for references that may be stale.
    /// </summary>
    public static T? OrNull<T>(this T? thing) where T : EngineObject => thing is null || thing.IsDestroyed ? null : thing;
}
