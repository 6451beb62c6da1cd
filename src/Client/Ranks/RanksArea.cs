using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>The screens that show the player how far he has come, and what he gets for it.</summary>
public sealed class RanksArea : GameArea;
