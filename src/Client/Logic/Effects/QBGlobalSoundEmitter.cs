using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound that is heard everywhere.</summary>
[Kind(WorldObjectType.GlobalSoundEmitter)]
public sealed class QBGlobalSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
