using Pavuro.Client.Session;

namespace Pavuro.Client.SpawnRoles;

/// <summary>The roles in which players enter a world.</summary>
public sealed class SpawnRolesArea : GameArea;
