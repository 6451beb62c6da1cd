/*
 * Keeps a table from operation code to handler and passes each answer to the handler registered
 * for its code. Handlers have to be added with On before their answers come in; an answer without
 * one is logged and dropped.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Brings the server's answers to those who handle them.</summary>
    sealed class OperationResponseHandling
    {
        /// <summary>
        /// On casts the code to a byte to find its slot, and 256 slots cover every value of a byte.
        /// </summary>
        readonly Action<OperationResponse>?[] handlers = new Action<OperationResponse>?[256];

        /// <summary>Each code has one handler; what it throws costs this answer only.</summary>
        public void On(QBOperationCodes code, Action<OperationResponse> handler) =>
            handlers[(byte)code] = handlers[(byte)code] is null ? handler : throw new InvalidOperationException($"Two handlers for the answer to {code}");

        public void HandleOperationResponse(OperationResponse response)
        {
            try
            {
                if (handlers[response.OperationCode] is { } handler)
                    handler(response);
                else
                    Log.Warning($"Unhandled operation code {(QBOperationCodes)response.OperationCode}");
            }
            catch (Exception exception)
            {
                // The exception ends here, so the caller can go on with the next answer.
                Log.Write(LogType.Exception, $"OperationResponse failed. OperationCode: {(QBOperationCodes)response.OperationCode}", exception.ToString());
            }
        }
    }
}
