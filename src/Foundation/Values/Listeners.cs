namespace Pavuro.Foundation;

/// <summary>
/// Replaces an event in classes that can't have one because they only provide access to stored state. A property returns it by reference;
/// as with an event, other classes can only use <c>+=</c> and <c>-=</c>.
/// </summary>
public struct Listeners<T> where T : Delegate
{
    /// <summary>All listeners combined, to be invoked by the owner. Null if there are none.</summary>
    public T? All { get; private set; }

    public void operator +=(T? listener) => All = (T?)Delegate.Combine(All, listener);

    public void operator -=(T? listener) => All = (T?)Delegate.Remove(All, listener);
}
