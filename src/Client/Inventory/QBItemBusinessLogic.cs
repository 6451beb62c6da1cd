namespace Pavuro.Client.Inventory;

/// <summary>The catalogue of all items that the session has heard of. Being built here.</summary>
public sealed class QBItemBusinessLogic;
