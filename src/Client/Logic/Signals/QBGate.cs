using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// A block that makes new signals of those that it gets. What it does stands with its kind; here is only what builders see of it.
/// </summary>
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

/// <summary>Gives a signal while all of its inputs have one.</summary>
[Kind(WorldObjectType.And)]
public sealed class QBAnd(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Always gives a signal.</summary>
[Kind(WorldObjectType.Battery)]
public sealed class QBBattery(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override bool HasVisualsInPlaymode => false;
}

/// <summary>Gives a signal while it gets none.</summary>
[Kind(WorldObjectType.Negate)]
public sealed class QBNegate(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Gives a signal again and again while it gets one.</summary>
[Kind(WorldObjectType.PulseBox)]
public sealed class QBPulseBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Hands a signal on to one of its outputs by chance.</summary>
[Kind(WorldObjectType.RandomBox)]
public sealed class QBRandomBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Hands a signal on after a while.</summary>
[Kind(WorldObjectType.TimeTrigger)]
public sealed class QBTimeTrigger(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);

/// <summary>Changes its output with each new signal.</summary>
[Kind(WorldObjectType.ToggleBox)]
public sealed class QBToggleBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
