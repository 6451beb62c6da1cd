namespace Pavuro.Foundation;

/// <summary>
/// Who wants to hear of something. Where a class can't have an event, because it only gives a name to what lies in a store, a property
/// hands this out by reference: others can do no more with it than with an event, <c>+=</c> and <c>-=</c>.
/// </summary>
public struct Listeners<T> where T : Delegate
{
    /// <summary>All in one, for whoever has news; null while nobody listens.</summary>
    public T? All { get; private set; }

    public void operator +=(T? listener) => All = (T?)Delegate.Combine(All, listener);

    public void operator -=(T? listener) => All = (T?)Delegate.Remove(All, listener);
}
