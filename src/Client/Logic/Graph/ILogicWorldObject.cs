namespace Pavuro.Client.Logic;

/// <summary>A world object that takes logic signals.</summary>
public interface ILogicWorldObject
{
    IInputSignalReceiver InputSignalReceiver { get; }
}
