using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Changes its output with each new signal.</summary>
[Kind(WorldObjectType.ToggleBox)]
public sealed class QBToggleBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBGate(data, worldObjects);
