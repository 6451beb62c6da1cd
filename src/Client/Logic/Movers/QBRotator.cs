using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>A cube model that turns by itself.</summary>
[Kind(BlueprintType.Rotator)]
public sealed class QBRotator(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
