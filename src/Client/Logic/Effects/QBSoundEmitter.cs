using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Plays a sound around it when it gets a signal.</summary>
public sealed class QBSoundEmitter(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBSoundEmitterTemplate, worldObjects);
