namespace Pavuro.Client.Logic;

/// <summary>
/// Collects one signal from each link that leads to an object, and then acts, once in a frame. It is hot when any of them is.
/// </summary>
public sealed class InputSignalReceiverClient : IInputSignalReceiver
{
    /// <summary>Among an object's runtime values.</summary>
    const string runtimeDataIsHotKey = "iH";

    readonly int woID;
    readonly LogicObjectManager logicObjectManager;
    int signalsToEvaluate, evaluatedSignals;
    bool anyIsHot, firstFrame;

    /// <param name="worldObject">Starts as the server says that it is.</param>
    public InputSignalReceiverClient(QBWorldObject worldObject, bool defaultInput, LogicObjectManager logicObjectManager)
    {
        (woID, DefaultInput, this.logicObjectManager) = (worldObject.Id, defaultInput, logicObjectManager);
        CurrentlyIsHot = worldObject.RunTimeData.GetValueOrDefault(runtimeDataIsHotKey) is true;
        signalsToEvaluate = worldObject.InputLinkRefs.Count;
        if (signalsToEvaluate == 0)
            logicObjectManager.AddLogicObjectToUpdate(woID, this);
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
        (CurrentlyIsHot, firstFrame) = (isHot, false);
        OnInputStateUpdate?.Invoke(isHot ? wasHot ? LogicInputState.Hot : LogicInputState.FromColdToHot
            : wasHot ? LogicInputState.FromHotToCold : LogicInputState.Cold);
    }

    public void Reset() => firstFrame = true;

    void HandleSignalToEvaluateChange(int signals)
    {
        if (signals > 0 && signalsToEvaluate == 0)
            logicObjectManager.RemoveLogicObjectFromUpdate(woID);
        else if (signals == 0 && signalsToEvaluate > 0)
            logicObjectManager.AddLogicObjectToUpdate(woID, this);
        signalsToEvaluate = signals;
    }
}
