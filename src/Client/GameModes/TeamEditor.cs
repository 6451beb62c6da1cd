using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Which teams the game has.</summary>
[Kind(WorldObjectType.TeamEditor)]
public sealed class TeamEditor(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
