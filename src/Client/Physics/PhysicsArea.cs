using Pavuro.Client.Session;

namespace Pavuro.Client.Physics;

/// <summary>What rays and bodies meet, and how bodies move. Whoever moves or looks asks for it himself.</summary>
public sealed class PhysicsArea : GameArea;
