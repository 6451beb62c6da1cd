using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A crystal: game points for who takes it.</summary>
public sealed class QBGamePoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.GamePointTemplate, worldObjects);
