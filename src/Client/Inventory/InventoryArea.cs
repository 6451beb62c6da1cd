using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>What players own and buy.</summary>
public sealed class InventoryArea : GameArea;
