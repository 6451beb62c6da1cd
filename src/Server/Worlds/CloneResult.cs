namespace Pavuro.Server;

/// <summary>The first ids of a copied tree. The others follow consecutively.</summary>
public readonly record struct CloneResult(int FirstObject, int FirstLink, int FirstObjectLink);
