using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>The screens on which players edit and dress their avatars, and buy and sell avatars.</summary>
public sealed class WardrobeModule : GameModule;
