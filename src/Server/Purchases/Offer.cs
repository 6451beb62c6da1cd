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
/// <param name="Work">When players have made it, who get their share.</param>
public sealed record Offer(string Item, int Gold, Func<ParameterTable?> Deliver, Action? Tell = null, Work? Work = null);

/// <summary>Something that players pay each other for.</summary>
/// <param name="Makers">Their accounts: they share what it brings.</param>
/// <param name="Enter">Enters the shares in a report of its own.</param>
public sealed record Work(int[] Makers, Action<Shares>? Enter = null);

/// <summary>What makers get of a sale.</summary>
/// <param name="Makers">Whether they are members.</param>
public readonly record struct Shares(int OfRegular, int OfMember, IReadOnlyDictionary<int, bool> Makers)
{
    public int Of(int maker) => Makers[maker] ? OfMember : OfRegular;
}
