namespace Pavuro.Model;

/// <summary>Always outputs a signal.</summary>
sealed class BatteryLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(true);
}

/// <summary>Outputs a signal while it receives none.</summary>
sealed class NegateLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(!CurrentlyIsHot);
}

/// <summary>Outputs a signal while all its links have one.</summary>
sealed class AndLogic : InputSignalReceiver
{
    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(CurrentlyIsHot);

    protected override bool Combine(int hotInputs, int inputs) => hotInputs == inputs;
}
