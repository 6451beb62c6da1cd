using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Something that a player is about to buy.</summary>
/// <param name="Item">Its name in the list of purchases.</param>
/// <param name="Gold">Its price for this player.</param>
/// <param name="Deliver">
/// Writes down that it is his, together with the payment, and returns what the answer tells about it, if anything. It touches nothing that
/// stands in the world: that has a file of its own.
/// </param>
/// <param name="Tell">Shows him what he has now. The sale is on disk then, and he gets his answer afterwards.</param>
/// <param name="Work">When a player has made it, who gets his share.</param>
public sealed record Offer(string Item, int Gold, Func<ParameterTable?> Deliver, Action? Tell = null, Work? Work = null);

/// <summary>Something that players pay each other for.</summary>
/// <param name="Maker">His account.</param>
/// <param name="Name">How he calls it.</param>
/// <param name="Enter">Enters his share in a report of its own.</param>
public sealed record Work(int Maker, WorkType Type, string Name, Action<int>? Enter = null);
