using Pavuro.Client.Session;

namespace Pavuro.Client.Physics;

/// <summary>Casts, overlap checks and character movement. Other modules call these directly.</summary>
public sealed class PhysicsModule : GameModule;
