using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>Where players shape their avatars, dress them, and buy and sell whole ones.</summary>
public sealed class WardrobeArea : GameArea;
