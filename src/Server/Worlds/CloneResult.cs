namespace Pavuro.Server;

/// <summary>The first ids of a copied tree. The others follow consecutively.</summary>
/// <param name="Copies">The ids of all copied objects, by original id.</param>
public readonly record struct CloneResult(int FirstObject, int FirstLink, int FirstObjectLink, IReadOnlyDictionary<int, int> Copies);
