using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Friends and chat.</summary>
public sealed class SocialArea : GameArea;
