using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A chest of coins for this round.</summary>
public sealed class QBGameCoinChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBGameCoinChestTemplate, worldObjects);
