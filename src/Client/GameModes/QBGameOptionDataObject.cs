using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The owner's options for this game.</summary>
[Kind(WorldObjectType.GameOptionsDataObject)]
public sealed class QBGameOptionDataObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects);
