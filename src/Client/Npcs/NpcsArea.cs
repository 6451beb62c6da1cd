using Pavuro.Client.Session;

namespace Pavuro.Client.Npcs;

/// <summary>Creatures and guns that fight by themselves. All that they need to hear comes to them as to every world object.</summary>
public sealed class NpcsArea : GameArea;
