using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A logic gate. Its behavior is defined by its kind; this class only shows it to builders.</summary>
public abstract class QBGate(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    const float CullingRadius = 2;

    protected override bool HasVisualsInPlaymode => false;

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(SceneObject, CullingRadius);
    }
}

/// <summary>Outputs a signal while all inputs receive one.</summary>
[Kind(WorldObjectType.And)]
public sealed class QBAnd(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Always outputs a signal.</summary>
[Kind(WorldObjectType.Battery)]
public sealed class QBBattery(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override bool HasVisualsInPlaymode => false;
}

/// <summary>Outputs a signal while it receives none.</summary>
[Kind(WorldObjectType.Negate)]
public sealed class QBNegate(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Outputs repeated signals while it receives one.</summary>
[Kind(WorldObjectType.PulseBox)]
public sealed class QBPulseBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Passes a signal on to a random output.</summary>
[Kind(WorldObjectType.RandomBox)]
public sealed class QBRandomBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Passes a signal on after a delay.</summary>
[Kind(WorldObjectType.TimeTrigger)]
public sealed class QBTimeTrigger(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Toggles its output at each new signal.</summary>
[Kind(WorldObjectType.ToggleBox)]
public sealed class QBToggleBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
