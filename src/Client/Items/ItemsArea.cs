using Pavuro.Client.Session;

namespace Pavuro.Client.Items;

/// <summary>What players pick up and hold.</summary>
public sealed class ItemsArea : GameArea;
