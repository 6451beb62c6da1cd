using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A sentry gun with the tower that it stands on.</summary>
[Kind(BlueprintType.SentryGun)]
public sealed class QBSentryGunBlueprint(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
