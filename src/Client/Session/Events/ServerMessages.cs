using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>Who handles what the server says. Each code has one handler; what it throws costs this message only.</summary>
public sealed class ServerMessages
{
    readonly Action<QBEventCodes, Action<ParameterTable>> onEvent;
    readonly Action<QBOperationCodes, Action<OperationResponse>> onAnswer;

    internal ServerMessages(Action<QBEventCodes, Action<ParameterTable>> onEvent, Action<QBOperationCodes, Action<OperationResponse>> onAnswer) =>
        (this.onEvent, this.onAnswer) = (onEvent, onAnswer);

    public void On(QBEventCodes code, Action<ParameterTable> handler) => onEvent(code, handler);

    public void OnAnswer(QBOperationCodes code, Action<OperationResponse> handler) => onAnswer(code, handler);
}
