using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>What players wire together: signals, triggers, effects and movers.</summary>
public sealed class LogicArea : GameArea;
