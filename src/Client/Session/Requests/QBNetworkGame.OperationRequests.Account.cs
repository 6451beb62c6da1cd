/*
 * Passes what the account should remember to Send, one operation code per method, with a parameter
 * table where there is something to say. Nothing is kept or returned here, so a caller can't tell
 * from the call whether the server took the change.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // What the account remembers.
    public sealed partial class OperationRequests
    {
        public void SetFirstTimeEvent(FirstTimeEvent happened) => Send(QBOperationCodes.SetFirstTimeEvent, new() { { Param.Id, happened } });

        /// <summary>
        /// Sends the value along with the event, so false can be sent too; SetFirstTimeEvent has
        /// only the event to send.
        /// </summary>
        public void OverrideFirstTimeEvent(FirstTimeEvent happened, bool value) =>
            Send(QBOperationCodes.OverrideFirstTimeEvent, new() { { Param.Id, happened }, { Param.Flag, value } });

        public void ResetFirstTimeEvents(bool value) => Send(QBOperationCodes.ResetFirstTimeEvents, new() { { Param.Flag, value } });

        public void SetHighlightToSeen(int highlightId) => Send(QBOperationCodes.SetHighlightToSeen, new() { { Param.Id, highlightId } });

        public void ResetHighlights() => Send(QBOperationCodes.ResetHighlights);

        /// <summary>Asks which skies and weathers there are.</summary>
        public void GetThemesData() => Send(QBOperationCodes.GetThemesData);

        public void SetMouseSensitivity(float value) => Send(QBOperationCodes.SetMouseSensitivity, new() { { Param.MouseSensitivity, value } });
    }
}
