/*
 * Pairs an event's code with its parameter table; neither property can be reassigned after
 * construction.
 */
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Something the server tells unasked.</summary>
public sealed class EventData(byte code, ParameterTable parameters)
{
    public byte Code { get; } = code;

    public ParameterTable Parameters { get; } = parameters;

    public override string ToString() => $"event {Code} {Parameters}";
}
