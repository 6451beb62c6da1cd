using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A coin for this round.</summary>
public sealed class QBGameCoin(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBGameCoinTemplate, worldObjects);
