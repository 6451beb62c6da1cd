using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Holds an object that players get copies of, with a minimum interval in between.</summary>
public abstract class QBWorldObjectSpawner : QBBlueprintBase
{
    const string TemplatePart = "spawnWorldObjectID";

    SpawnStateWrapper? spawnStateWrapper;

    protected QBWorldObjectSpawner(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        SpawnerObject = (SpawnerObject)Component!;

    /// <summary>Id of the object that is copied; -1 for none.</summary>
    public int SpawnWorldObjectID => ChildIds.GetValueOrDefault(TemplatePart) as int? ?? -1;

    /// <summary>Listening until <see cref="Begin"/> is called.</summary>
    public SpawnState SpawnState => spawnStateWrapper?.SpawnState ?? SpawnState.Listening;

    protected SpawnerObject SpawnerObject { get; }

    /// <summary>Null if the spawner is empty.</summary>
    protected UseInteractor? UseInteractor { get; private set; }

    /// <summary>Milliseconds until the next player can get a copy.</summary>
    int RespawnInterval => Data!.GetDataValue<int>("RespawnInterval");

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        spawnStateWrapper?.RespawnInterval = RespawnInterval;
        UseInteractor?.UpdateData();
    }

    /// <summary>Called when a player got a copy.</summary>
    /// <param name="takeTime">In milliseconds of the server's clock.</param>
    public void Take(int takeTime)
    {
        RunTimeData[LiveValue.UseTime] = takeTime;
        spawnStateWrapper?.TakenTime = takeTime;
    }

    /// <summary>At the start of a round, a copy is available immediately.</summary>
    public override void Reset() => Take(0);

    public override void Destroy()
    {
        spawnStateWrapper?.Destroy();
        UseInteractor?.Destroy();
        base.Destroy();
    }

    /// <summary>Makes the spawner usable.</summary>
    protected void Begin(float labelHeight, params ReadOnlySpan<UseRequirement> requirements)
    {
        spawnStateWrapper = new(RunTimeData.GetValueOrDefault(LiveValue.UseTime) as int? ?? 0, RespawnInterval, OnSpawnStateChange);
        UseInteractor = new(this, SpawnerObject.UseInteractorRotator, SpawnerObject.TriggerBoxEvents, Use,
            labelHeight) { CheckCanUse = CheckCanUse };
        UseInteractor.Requirements.AddRange(requirements);
        UseInteractor.UpdateData();
    }

    protected abstract void OnSpawnStateChange(SpawnState spawnState);

    /// <param name="user">World object id of the avatar.</param>
    protected abstract bool CheckCanUse(int user);

    /// <returns>Whether the request was sent.</returns>
    protected abstract bool Use(int user);
}

/// <summary>Determines from the server's clock whether a copy is available.</summary>
public sealed class SpawnStateWrapper : IUpdatecontrollerSubscriberUpdate
{
    readonly Action<SpawnState> stateChangeCallback;
    bool wasPlaying;

    /// <param name="takenTime">Time when the last copy was taken, in milliseconds of the server's clock; 0 for never.</param>
    /// <param name="respawnInterval">In milliseconds.</param>
    /// <param name="stateChangeCallback">Called in the next frame and after each change, including switches between building and
    /// playing.</param>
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

/// <summary>The parts of a vehicle spawner.</summary>
public sealed class SpawnerObject : ObjectTemplate
{
    public required SceneObject UseInteractorRotator { get; set; }

    /// <summary>Avatars in this volume can use the spawner.</summary>
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>Grays out the object until the next copy is available.</summary>
    public required GreyOutObjectScript GreyOut { get; set; }
}
