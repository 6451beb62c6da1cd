namespace Pavuro.Model;

/// <summary>The input of a logic object.</summary>
public interface IInputSignalReceiver
{
    /// <summary>What it got in the last frame in which all its signals came.</summary>
    bool CurrentlyIsHot { get; }

    /// <summary>What it gets in each frame as long as no link leads to it.</summary>
    bool DefaultInput { get; }

    /// <summary>Takes the signal of one link.</summary>
    void UpdateSignal(bool isHot);

    /// <summary>As if no signal had ever come: the next one counts as a change.</summary>
    void Reset();
}

/// <summary>A world object that takes logic signals.</summary>
public interface ILogicWorldObject
{
    IInputSignalReceiver InputSignalReceiver { get; }
}
