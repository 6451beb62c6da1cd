using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>What the tiers of this game give.</summary>
[Kind(WorldObjectType.GamePassProgressionDataObject)]
public sealed class QBGamePassProgressionDataObject(WorldObjectTable data, WorldObjectMap worldObjects)
: QBWorldObjectClient(data, worldObjects);
