using Pavuro.Client.Session;

namespace Pavuro.Client.Chat;

/// <summary>Where players write to each other, see who is there, and get to know each other.</summary>
public sealed class ChatArea : GameArea;
