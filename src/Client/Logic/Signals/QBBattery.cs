/*
 * A logic object that changes one thing in its base: it reports no visuals for play mode.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Always gives a signal.</summary>
[Kind(WorldObjectType.Battery)]
public sealed class QBBattery(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override bool HasVisualsInPlaymode => false;
}
