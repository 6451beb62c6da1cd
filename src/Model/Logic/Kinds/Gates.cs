namespace Pavuro.Model;

/// <summary>Always gives a signal.</summary>
sealed class BatteryLogic : LogicNode
{
    protected override void Act(bool isChange) => Send(true);
}

/// <summary>Gives a signal while it gets none.</summary>
sealed class NegateLogic : LogicNode
{
    protected override void Act(bool isChange) => Send(!IsHot);
}

/// <summary>Gives a signal while it gets one by each of its links.</summary>
sealed class AndLogic : LogicNode
{
    protected override void Act(bool isChange) => Send(IsHot);

    protected override bool Combine(int hotInputs, int inputs) => hotInputs == inputs;
}
