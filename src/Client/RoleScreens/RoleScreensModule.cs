using Pavuro.Client.Session;

namespace Pavuro.Client.Roles;

/// <summary>The classes that builders place, and the screens on which players choose one.</summary>
public sealed class RolesModule : GameModule;
