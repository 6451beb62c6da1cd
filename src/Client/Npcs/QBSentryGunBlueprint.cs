using Pavuro.Client.Logic;

namespace Pavuro.Client.Npcs;

/// <summary>A sentry gun with the tower that it stands on.</summary>
public sealed class QBSentryGunBlueprint(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
