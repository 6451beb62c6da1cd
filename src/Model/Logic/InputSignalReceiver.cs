namespace Pavuro.Model;

/// <summary>
/// Collects one signal from each link that leads to an object, and then acts, once in a frame. It is hot when any of them is.
/// </summary>
public sealed class InputSignalReceiver : IInputSignalReceiver
{
    /// <summary>The runtime value that tells joiners and copies what the object gets.</summary>
    internal const string HotKey = "iH";

    readonly QBWorldObject worldObject;
    readonly LogicObjectManager logicObjectManager;
    int signalsToEvaluate, evaluatedSignals;
    bool anyIsHot, firstFrame;

    public InputSignalReceiver(QBWorldObject worldObject, LogicObjectManager logicObjectManager)
    {
        (this.worldObject, this.logicObjectManager) = (worldObject, logicObjectManager);
        DefaultInput = worldObject.Kind.DefaultInput == true;
        CurrentlyIsHot = worldObject.RunTimeData.GetValueOrDefault(HotKey) is true;
        signalsToEvaluate = worldObject.InputLinkRefs.Count;
        if (signalsToEvaluate == 0)
            logicObjectManager.AddLogicObjectToUpdate(worldObject.Id, this);
        worldObject.OnInputLinkChanged += links => HandleSignalToEvaluateChange(links.Count);
    }

    /// <summary>Told in every frame.</summary>
    public event Action<LogicInputState>? OnInputStateUpdate;

    public bool CurrentlyIsHot { get; private set; }

    public bool DefaultInput { get; }

    public void UpdateSignal(bool isHot)
    {
        anyIsHot |= isHot;
        if (++evaluatedSignals < signalsToEvaluate)
            return;
        isHot = anyIsHot;
        (evaluatedSignals, anyIsHot) = (0, false);
        bool wasHot = firstFrame ? !isHot : CurrentlyIsHot;
        if (isHot != CurrentlyIsHot)
            worldObject.RunTimeData[HotKey] = isHot;
        (CurrentlyIsHot, firstFrame) = (isHot, false);
        OnInputStateUpdate?.Invoke(isHot ? wasHot ? LogicInputState.Hot : LogicInputState.FromColdToHot
            : wasHot ? LogicInputState.FromHotToCold : LogicInputState.Cold);
    }

    public void Reset() => firstFrame = true;

    void HandleSignalToEvaluateChange(int signals)
    {
        if (signals > 0 && signalsToEvaluate == 0)
            logicObjectManager.RemoveLogicObjectFromUpdate(worldObject.Id);
        else if (signals == 0 && signalsToEvaluate > 0)
            logicObjectManager.AddLogicObjectToUpdate(worldObject.Id, this);
        signalsToEvaluate = signals;
    }
}

/// <summary>What an input gets, compared with the frame before.</summary>
public enum LogicInputState
{
    FromColdToHot,
    Hot,
    FromHotToCold,
    Cold,
}
