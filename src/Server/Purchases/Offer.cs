using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Something that a player is about to buy.</summary>
/// <param name="Item">Its name in the list of purchases.</param>
/// <param name="Gold">Its price for this player.</param>
/// <param name="Deliver">Saves that the buyer owns it, in the transaction of the payment, and returns what the response contains about it,
/// if anything. It must not change the world, which is saved in a file of its own.</param>
/// <param name="Tell">Shows the buyer what they have now. The sale is already saved, and the response follows.</param>
/// <param name="Work">The creation that is sold, if players have made it. Its creators get a share.</param>
public sealed record Offer(string Item, int Gold, Func<ParameterTable?> Deliver, Action? Tell = null, Creation? Work = null);

/// <summary>A creation that players sell to each other.</summary>
/// <param name="Makers">The accounts of its creators, who share the earnings.</param>
/// <param name="Enter">Adds the shares to a report.</param>
public sealed record Creation(int[] Makers, Action<Shares>? Enter = null);

/// <summary>The creators' shares of a sale.</summary>
/// <param name="Makers">For each creator, whether they are a member.</param>
public readonly record struct Shares(int OfRegular, int OfMember, IReadOnlyDictionary<int, bool> Makers)
{
    public int Of(int maker) => Makers[maker] ? OfMember : OfRegular;
}
