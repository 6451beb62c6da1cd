using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>The server's answer to an operation.</summary>
public sealed class OperationResponse(byte operationCode, short returnCode, ParameterTable parameters)
{
    public byte OperationCode { get; } = operationCode;

    /// <summary>0: done. Anything else is a failure that the operation defines.</summary>
    public short ReturnCode { get; } = returnCode;

    public ParameterTable Parameters { get; } = parameters;

    public override string ToString() => $"answer {OperationCode} ({ReturnCode}) {Parameters}";
}
