using Pavuro.Client.Session;

namespace Pavuro.Client.Npcs;

/// <summary>Creatures and guns that attack players. Needs no messages of its own, because they use those of all world objects.</summary>
public sealed class NpcsModule : GameModule;
