using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A gun that shoots at players by itself.</summary>
[Kind(WorldObjectType.SentryGun)]
public sealed class QBSentryGun(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
