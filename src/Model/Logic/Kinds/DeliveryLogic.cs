namespace Pavuro.Model;

/// <summary>Gives a signal for one frame whenever something was delivered.</summary>
public sealed class DeliveryLogic : LogicNode
{
    bool isDelivered;

    public void Deliver()
    {
        Logic.Settle();
        isDelivered = true;
        Wake();
    }

    protected override void Act(bool isChange)
    {
        Send(isDelivered);
        if (!isDelivered)
            return;
        isDelivered = false;
        Wake();
    }

    protected override void Restart() => isDelivered = false;
}
