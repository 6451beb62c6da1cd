namespace Pavuro.Client.Logic;

/// <summary>The input of a logic object.</summary>
public interface IInputSignalReceiver
{
    /// <summary>As if no signal had ever come.</summary>
    void Reset();
}
