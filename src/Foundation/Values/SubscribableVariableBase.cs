namespace Pavuro.Foundation;

/// <summary>
/// A value that tells its subscribers when it is set. Subscribers keep their order; one that comes or goes while the others
/// are being told changes only the next notification.
/// </summary>
public class SubscribableVariableBase<T>(T value)
{
    protected T value = value;

    public event Action<T>? OnChange;

    public T Value => value;

    public static implicit operator T(SubscribableVariableBase<T> variable) => variable.value;

    public static bool operator ==(SubscribableVariableBase<T>? a, SubscribableVariableBase<T>? b) =>
        a is null ? b is null : b is not null && a.Equals(b);

    public static bool operator !=(SubscribableVariableBase<T>? a, SubscribableVariableBase<T>? b) => !(a == b);

    public static bool operator ==(SubscribableVariableBase<T> a, T b) => AreSame(a.value, b);

    public static bool operator !=(SubscribableVariableBase<T> a, T b) => !AreSame(a.value, b);

    public static bool operator ==(T a, SubscribableVariableBase<T> b) => AreSame(a, b.value);

    public static bool operator !=(T a, SubscribableVariableBase<T> b) => !AreSame(a, b.value);

    /// <summary>Compares the values alone.</summary>
    public bool Equals(SubscribableVariableBase<T> other) => AreSame(value, other.value);

    /// <summary>Only a variable of the same kind can be equal.</summary>
    public override bool Equals(object? obj) =>
        ReferenceEquals(obj, this) || obj?.GetType() == GetType() && Equals((SubscribableVariableBase<T>)obj);

    public override int GetHashCode() => value is null ? 0 : EqualityComparer<T>.Default.GetHashCode(value);

    protected void Notify() => OnChange?.Invoke(value);

    // Exact: no tolerance, and NaN is the same as NaN.
    static bool AreSame(T a, T b) => EqualityComparer<T>.Default.Equals(a, b);
}
