using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A flag to be reached in the shortest time.</summary>
public sealed class TimeAttackFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.TimeAttackFlagTemplate, worldObjects);
