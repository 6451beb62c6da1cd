namespace Pavuro.Engine;

/// <summary>
/// Base of everything that can be destroyed while others still hold a reference to it.
/// A destroyed object compares equal to null, so "is it still there?" is the plain test <c>thing == null</c>.
/// (<c>is null</c>, <c>?.</c> and <c>??</c> look at the reference alone: outside the engine the build refuses them.)
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    /// <summary>Unique during one run of the program.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>True from the end of the frame in which it was destroyed.</summary>
    public bool IsGone { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        if (a is null)
            return b!.IsGone;
        return b is null && a.IsGone;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => Id;
}

public static class EngineObjectExtensions
{
    /// <summary>The object itself while it lives, else null: makes <c>?.</c> and <c>??</c> safe on references that may be stale.</summary>
    public static T? OrNone<T>(this T? thing) where T : EngineObject => thing is null || thing.IsGone ? null : thing;
}
