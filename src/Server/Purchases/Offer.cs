using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Something that a player is about to buy.</summary>
/// <param name="Item">Its name in the list of purchases.</param>
/// <param name="Gold">Its price for this player.</param>
/// <param name="Deliver">Hands it over and returns what the answer tells about it, if anything.</param>
/// <param name="Tell">Shows him what he has now. It is on disk then, and he gets his answer afterwards.</param>
public sealed record Offer(string Item, int Gold, Func<ParameterTable?> Deliver, Action? Tell = null);
