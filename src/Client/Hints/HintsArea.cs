using Pavuro.Client.Session;

namespace Pavuro.Client.Hints;

/// <summary>What leads newcomers: one hint at a time, until they have done it themselves.</summary>
public sealed class HintsArea : GameArea;
