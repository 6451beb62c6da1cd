namespace Pavuro.Model;

/// <summary>Always gives a signal.</summary>
sealed class BatteryLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(true);
}

/// <summary>Gives a signal while it gets none.</summary>
sealed class NegateLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(!CurrentlyIsHot);
}

/// <summary>Gives a signal while it gets one by each of its links.</summary>
sealed class AndLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(CurrentlyIsHot);

    protected override bool Combine(int hotInputs, int inputs) => hotInputs == inputs;
}
