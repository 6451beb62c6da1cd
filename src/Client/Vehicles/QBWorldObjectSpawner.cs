using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Holds a thing of which players get copies, one after the other and with some time in between.</summary>
public abstract class QBWorldObjectSpawner : QBBlueprintBase
{
    const string TemplatePart = "spawnWorldObjectID";

    SpawnStateWrapper? spawnStateWrapper;

    protected QBWorldObjectSpawner(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        SpawnerObject = (SpawnerObject)Component!;

    /// <summary>The thing that is copied; -1 for none.</summary>
    public int SpawnWorldObjectID => ChildIds.GetValueOrDefault(TemplatePart) as int? ?? -1;

    /// <summary>Listening before it begins.</summary>
    public SpawnState SpawnState => spawnStateWrapper?.SpawnState ?? SpawnState.Listening;

    protected SpawnerObject SpawnerObject { get; }

    /// <summary>Null when it holds nothing.</summary>
    protected UseInteractor? UseInteractor { get; private set; }

    /// <summary>Milliseconds after which the next player gets one.</summary>
    int RespawnInterval => Data!.GetDataValue<int>("RespawnInterval");

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        spawnStateWrapper?.RespawnInterval = RespawnInterval;
        UseInteractor?.UpdateData();
    }

    /// <summary>Somebody got a copy.</summary>
    /// <param name="takeTime">In ms of the server's clock.</param>
    public void Take(int takeTime)
    {
        RunTimeData[LiveValue.UseTime] = takeTime;
        spawnStateWrapper?.TakenTime = takeTime;
    }

    /// <summary>A round begins: the server has something for the first who comes.</summary>
    public override void Reset() => Take(0);

    public override void Destroy()
    {
        spawnStateWrapper?.Destroy();
        UseInteractor?.Destroy();
        base.Destroy();
    }

    /// <summary>From now on players can use it.</summary>
    protected void Begin(float labelHeight, params ReadOnlySpan<UseRequirement> requirements)
    {
        spawnStateWrapper = new(RunTimeData.GetValueOrDefault(LiveValue.UseTime) as int? ?? 0, RespawnInterval, OnSpawnStateChange);
        UseInteractor = new(this, SpawnerObject.UseInteractorRotator, SpawnerObject.TriggerBoxEvents, Use,
            labelHeight) { ResetsOthers = true, CheckCanUse = CheckCanUse };
        UseInteractor.Requirements.AddRange(requirements);
        UseInteractor.UpdateData();
    }

    protected abstract void OnSpawnStateChange(SpawnState spawnState);

    /// <param name="user">World object of whoever is there.</param>
    protected abstract bool CheckCanUse(int user);

    /// <returns>Whether anything came of it.</returns>
    protected abstract bool Use(int user);
}

/// <summary>Knows by the server's clock whether there is something to have.</summary>
public sealed class SpawnStateWrapper : IUpdatecontrollerSubscriberUpdate
{
    readonly Action<SpawnState> stateChangeCallback;
    bool wasPlaying;

    /// <param name="takenTime">When it was taken last, in ms of the server's clock; 0 for never.</param>
    /// <param name="respawnInterval">In ms.</param>
    /// <param name="stateChangeCallback">Told in the next frame, and then with each change, also between building and playing.</param>
    public SpawnStateWrapper(int takenTime, int respawnInterval, Action<SpawnState> stateChangeCallback)
    {
        (TakenTime, RespawnInterval, this.stateChangeCallback) = (takenTime, respawnInterval, stateChangeCallback);
        UpdateController.AddUpdateObject(this);
    }

    public int TakenTime { get; set; }

    public int RespawnInterval { get; set; }

    /// <summary>None before the first frame.</summary>
    public SpawnState SpawnState { get; private set; }

    public void Destroy() => UpdateController.RemoveUpdateObject(this);

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        bool isTaken = TakenTime != 0 && unchecked(QBNetworkGame.ServerTimeInMilliSeconds - TakenTime) <= RespawnInterval;
        var before = (SpawnState, wasPlaying);
        (SpawnState, wasPlaying) = (isTaken ? SpawnState.Taken : SpawnState.Listening, QBGameControllerBase.IsPlaying);
        if ((SpawnState, wasPlaying) != before)
            stateChangeCallback(SpawnState);
    }
}

public enum SpawnState
{
    None = 0,
    Listening = 1,
    Taken = 2,
}

/// <summary>The parts of the place where a vehicle waits.</summary>
public sealed class SpawnerObject : ObjectTemplate
{
    public required SceneObject UseInteractorRotator { get; set; }

    /// <summary>Who stands in it can have one.</summary>
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>Of the thing, until there is another.</summary>
    public required GreyOutObjectScript GreyOut { get; set; }
}
