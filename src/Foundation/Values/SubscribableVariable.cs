namespace Pavuro.Foundation;

/// <summary>A value that everybody may set.</summary>
public class SubscribableVariable<T>(T value) : SubscribableVariableBase<T>(value)
{
    /// <summary>Tells the subscribers each time, also when the value stays the same.</summary>
    public T ValueSet
    {
        set
        {
            this.value = value;
            Notify();
        }
    }
}
