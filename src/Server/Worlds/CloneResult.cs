namespace Pavuro.Server;

/// <summary>The first numbers of a copied tree; the rest follow from them.</summary>
public readonly record struct CloneResult(int FirstObject, int FirstLink, int FirstObjectLink);
