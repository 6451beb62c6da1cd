using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Who has touched it starts here again.</summary>
public sealed class QBCheckpoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBCheckpointTemplate, worldObjects);
