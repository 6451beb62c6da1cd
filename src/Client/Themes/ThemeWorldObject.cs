using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The theme of the world, with its settings.</summary>
public sealed class ThemeWorldObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects);
