using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>The players' figures.</summary>
public sealed class AvatarArea : GameArea;
