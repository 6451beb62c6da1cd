namespace Pavuro.Foundation;

/// <summary>A <see cref="SubscribableVariableBase{T}"/> with a public setter.</summary>
public class SubscribableVariable<T>(T value) : SubscribableVariableBase<T>(value)
{
    /// <summary>Notifies the subscribers each time, even if the value stays the same.</summary>
    public T ValueSet
    {
        set
        {
            this.value = value;
            Notify();
        }
    }
}
