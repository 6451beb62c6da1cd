namespace Pavuro.Model;

/// <summary>Outputs a signal for one frame after each delivery.</summary>
public sealed class DeliveryLogic : InputSignalReceiver
{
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

    protected override void Restart() => isDelivered = false;
}
