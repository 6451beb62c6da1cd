using Pavuro.Client.Session;

namespace Pavuro.Client.RoleScreens;

/// <summary>The classes that builders place, and the screens on which players choose one.</summary>
public sealed class RoleScreensModule : GameModule;
