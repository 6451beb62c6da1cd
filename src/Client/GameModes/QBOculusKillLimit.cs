using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The round ends when the Oculus is beaten.</summary>
public sealed class QBOculusKillLimit(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, TemplatePool.Instance.QBOculusKillLimitTemplate, worldObjects);
