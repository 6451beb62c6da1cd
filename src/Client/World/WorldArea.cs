using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>The world and its objects.</summary>
public sealed class WorldArea : GameArea;
