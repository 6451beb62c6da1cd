namespace Pavuro.Client.World;

/// <summary>
/// A value of a world object that changes during play. If the object belongs to the local player, assigned values are sent to the other
/// players, at an interval set for each variable.
/// </summary>
public class QBRuntimeDataVariable
{
    readonly QBWorldObjectClient owner;
    readonly float sendInterval;
    object? value;
    object? sendValue;
    object? former;
    double lastSendTime = double.NegativeInfinity;

    /// <param name="sendInterval">Minimum seconds between two messages.</param>
    /// <param name="writeThrough">Whether changes are sent immediately instead of at the end of the frame.</param>
    internal QBRuntimeDataVariable(QBWorldObjectClient owner, string variableId, float sendInterval, bool writeThrough)
    {
        this.owner = owner;
        VariableId = variableId;
        this.sendInterval = sendInterval;
        WriteThrough = writeThrough;
        value = Copy(FindInitialValue());
        MarkAsSent();
    }

    /// <summary>
    /// Called for every assignment, even of an equal value, and for values from the owner's client. The argument is reused for later
    /// values: don't store or change it.
    /// </summary>
    public event Action<object?>? OnChange;

    internal event Action? OnWriteThrough;

    /// <summary>Handles received values, for variables that the server can correct. By default, they are assigned.</summary>
    public Action<object?>? Receiver { get; set; }

    public string VariableId { get; }

    public bool WriteThrough { get; }

    /// <summary>Reading and assigning copies the value. To change a dictionary, assign it again.</summary>
    public object? Value
    {
        get => Copy(value);
        set
        {
            if (value is null && this.value is null)
                return;
            this.value = Keep(value);
            // Copies of the object start with this value.
            owner.RunTimeData[VariableId] = this.value;
            NotifyChange();
        }
    }

    /// <summary>Like reading <see cref="Value"/>, for numbers and flags that are read often.</summary>
    public T Get<T>() => typeof(T).IsValueType ? (T)value! : (T)Value!;

    /// <summary>Like assigning <see cref="Value"/>, for numbers and flags that change often.</summary>
    public void Set<T>(T value)
    {
        object? box = ValueBox.Of(value);
        Value = box;
        if (typeof(T).IsValueType)
            ValueBox.ReturnToPool(box);
    }

    /// <summary>Applies the owner's value, if the message contains one.</summary>
    public void Receive(DataDictionary delta)
    {
        if (!delta.TryGetValue(VariableId, out object? received))
            return;
        if (Receiver is { } receiver)
            receiver(received);
        else
            Value = received;
    }

    /// <summary>Adds the value to a message if it has changed since the last one and the interval has passed.</summary>
    public void Send(DataDictionary delta, bool immediateSend)
    {
        if (Equals(value, sendValue) || !immediateSend && Time.Now <= lastSendTime + sendInterval)
            return;
        delta[VariableId] = value;
        MarkAsSent();
        lastSendTime = Time.Now;
    }

    internal void MarkAsSent()
    {
        if (sendValue is not DataDictionary)
            ValueBox.ReturnToPool(sendValue);
        sendValue = value is DataDictionary ? value : Copy(value);
    }

    void NotifyChange()
    {
        OnChange?.Invoke(value);
        if (WriteThrough)
            OnWriteThrough?.Invoke();
    }

    /// <summary>
    /// Values change often, so two buffers alternate. Handlers that are still being notified of the previous value can continue to read it.
    /// </summary>
    object? Keep(object? value)
    {
        ValueBox.ReturnToPool(former);
        former = this.value;
        // Every assigned dictionary counts as a change.
        if (sendValue is DataDictionary)
            sendValue = null;
        return Copy(value);
    }

    /// <summary>Objects that were saved before this variable existed use the default of their kind.</summary>
    object? FindInitialValue()
    {
        if (owner.RunTimeData.TryGetValue(VariableId, out object? initial))
            return initial;
        Log.Warning($"Initial runtime data does not contain {VariableId}");
        initial = owner.Kind.GetRuntimeVariables(owner)[VariableId];
        owner.RunTimeData[VariableId] = initial;
        return initial;
    }

    static object? Copy(object? value) =>
        value is DataDictionary dictionary ? HashtableFunctions.DeepCopyHashTable(dictionary) : ValueBox.Copy(value);
}

/// <inheritdoc/>
public class QBRuntimeDataVariableT<T> : QBRuntimeDataVariable
{
    internal QBRuntimeDataVariableT(QBWorldObjectClient owner, string variableId, float sendInterval, bool writeThrough)
        : base(owner, variableId, sendInterval, writeThrough)
    {
    }

    public new virtual T Value
    {
        get => Get<T>();
        set => Set(value);
    }
}

/// <summary>A number that is clamped when it is assigned here.</summary>
public sealed class QBRuntimeDataVariableClampedFloat : QBRuntimeDataVariableT<float>
{
    readonly float min, max;

    internal QBRuntimeDataVariableClampedFloat(QBWorldObjectClient owner, string variableId, float sendInterval, bool writeThrough,
        float min, float max)
        : base(owner, variableId, sendInterval, writeThrough) => (this.min, this.max) = (min, max);

    public override float Value
    {
        get => base.Value;
        set => base.Value = Math.Clamp(value, min, max);
    }
}
