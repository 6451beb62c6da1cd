using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The theme of the world, with its settings.</summary>
[Kind(WorldObjectType.Theme)]
public sealed class ThemeWorldObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects);
