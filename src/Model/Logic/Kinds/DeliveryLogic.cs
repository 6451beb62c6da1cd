namespace Pavuro.Model;

/// <summary>Outputs a signal for one frame after each delivery.</summary>
public sealed class DeliveryLogic : InputSignalReceiver
{
    /// <summary>Only exists until the signal is sent, for players who join right then.</summary>
    const string DeliveredKey = "delivered";

    bool isDelivered;

    public void Deliver()
    {
        Logic.Settle();
        isDelivered = true;
        Wake();
    }

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        Output.Send(isDelivered);
        if (!isDelivered)
            return;
        isDelivered = false;
        Wake();
    }

    protected override void Load(DataDictionary values) => isDelivered = values.ContainsKey(DeliveredKey);

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        if (isDelivered)
            values[DeliveredKey] = true;
        else
            values.Remove(DeliveredKey);
    }

    protected override void Restart() => isDelivered = false;
}
