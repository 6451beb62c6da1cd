using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound around it when it gets a signal.</summary>
[Kind(WorldObjectType.SoundEmitter)]
public sealed class QBSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
