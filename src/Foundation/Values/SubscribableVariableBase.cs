namespace Pavuro.Foundation;

/// <summary>
/// A value that notifies its subscribers when it is set, in the order in which they subscribed. Subscribing or unsubscribing during a
/// notification takes effect with the next one.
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

    /// <summary>Compares only the values.</summary>
    public bool Equals(SubscribableVariableBase<T> other) => AreSame(value, other.value);

    /// <summary>Only variables of the same type can be equal.</summary>
    public override bool Equals(object? obj) =>
        ReferenceEquals(obj, this) || obj?.GetType() == GetType() && Equals((SubscribableVariableBase<T>)obj);

    public override int GetHashCode() => value is null ? 0 : EqualityComparer<T>.Default.GetHashCode(value);

    protected void Notify() => OnChange?.Invoke(value);

    /// <summary>An exact comparison without tolerance, in which NaN equals NaN.</summary>
    static bool AreSame(T a, T b) => EqualityComparer<T>.Default.Equals(a, b);
}
